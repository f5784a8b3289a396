import DatesIcon from '~icons/ic/round-calendar-month'
import WaitingIcon from '~icons/ic/round-hourglass-top'
import PeopleIcon from '~icons/ic/round-people'
import ClockIcon from '~icons/ic/round-schedule'
import look from '../../../app/theme/look.module.css'
import { stayDatesWithYear } from '../../../app/widgets/stay/stayDates.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { bookingNights } from '../../../core/bookings/bookingNights.ts'
import { stayCurrency } from '../../../core/bookings/stayCurrency.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './BookingCard.module.css'
import { BookingCard } from './BookingCard.tsx'

/** A request that the owner has not answered yet. */
export function PendingBookingCard({ booking }: { booking: Booking }) {
  const { houseId, houseTitle, guestCount, totalPrice } = booking
  const currency = stayCurrency(booking)
  return (
    <BookingCard
      houseId={houseId}
      title={houseTitle}
      color="var(--gold)"
      secondColor="var(--warning)"
      status="قيد الانتظار"
      statusIcon={ClockIcon}
      footer={
        <>
          <WaitingIcon width={18} height={18} />
          بانتظار موافقة المالك على طلب الحجز
        </>
      }
    >
      <p className={styles.line}>
        <DatesIcon width={18} height={18} />
        <bdi>{stayDatesWithYear(booking)}</bdi>
        <span>{counted(bookingNights(booking), 'ليلة')}</span>
      </p>
      <p className={styles.line}>
        <PeopleIcon width={18} height={18} />
        {counted(guestCount, 'شخص')}
        <span className={`${look.inked} ${styles.price}`}>
          <bdi>{totalPrice}</bdi> {currency}
        </span>
      </p>
    </BookingCard>
  )
}

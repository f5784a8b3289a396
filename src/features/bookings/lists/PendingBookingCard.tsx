import DatesIcon from '~icons/ic/round-calendar-month'
import LostIcon from '~icons/ic/round-event-busy'
import WaitingIcon from '~icons/ic/round-hourglass-top'
import PeopleIcon from '~icons/ic/round-people'
import ClockIcon from '~icons/ic/round-schedule'
import { useHasLostDays } from '../../../app/bookings/useHasLostDays.ts'
import { useHouseDays } from '../../../app/houses/useHouseDays.ts'
import look from '../../../app/theme/look.module.css'
import { stayDatesWithYear } from '../../../app/widgets/stay/stayDates.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { bookingNights } from '../../../core/bookings/bookingNights.ts'
import { stayCurrency } from '../../../core/bookings/stayCurrency.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './BookingCard.module.css'
import { BookingCard } from './BookingCard.tsx'

const waiting = {
  statusIcon: ClockIcon,
  newsIcon: WaitingIcon,
  color: 'var(--gold)',
  secondColor: 'var(--warning)',
  status: 'قيد الانتظار',
  news: 'بانتظار موافقة المالك على طلب الحجز',
}
const lostDays = {
  statusIcon: LostIcon,
  newsIcon: LostIcon,
  color: 'var(--error)',
  secondColor: 'var(--warning)',
  status: 'غير متاح',
  news: 'لم تعد هذه الأيام متاحة',
}

/** A request that the owner has not answered yet. */
export function PendingBookingCard({ booking }: { booking: Booking }) {
  const { guestCount, totalPrice } = booking
  const currency = stayCurrency(booking)
  const { isTaken } = useHouseDays(booking.houseId)
  const { newsIcon: NewsIcon, news, ...frame } = useHasLostDays(booking, isTaken) ? lostDays : waiting
  return (
    <BookingCard
      booking={booking}
      {...frame}
      footer={
        <>
          <NewsIcon width={18} height={18} />
          {news}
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

import DatesIcon from '~icons/ic/round-calendar-month'
import ConfirmedIcon from '~icons/ic/round-check-circle'
import NightIcon from '~icons/ic/round-nightlight'
import PaymentIcon from '~icons/ic/round-payments'
import PeopleIcon from '~icons/ic/round-people'
import ScannerIcon from '~icons/ic/round-qr-code-scanner'
import look from '../../../app/theme/look.module.css'
import { stayDatesWithYear } from '../../../app/widgets/stay/stayDates.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { BookingStatus } from '../../../core/bookings/BookingStatus.ts'
import { bookingNights } from '../../../core/bookings/bookingNights.ts'
import { stayCurrency } from '../../../core/bookings/stayCurrency.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './BookingCard.module.css'
import { BookingCard } from './BookingCard.tsx'

/** A stay that the owner has accepted, until the guest leaves. */
export function ConfirmedBookingCard({ booking }: { booking: Booking }) {
  const { guestCount, totalPrice, status } = booking
  const currency = stayCurrency(booking)
  return (
    <BookingCard
      booking={booking}
      color="var(--success)"
      secondColor="var(--primary)"
      status="مؤكد"
      statusIcon={ConfirmedIcon}
      footer={
        <>
          <ScannerIcon width={18} height={18} />
          {BookingStatus.hasArrived(status) ? (
            <strong className={look.inked}>تم تأكيد الوصول ✓</strong>
          ) : (
            'امسح رمز QR عند الوصول — سيعرضه لك المالك'
          )}
        </>
      }
    >
      <p className={styles.line} style={{ '--accent': 'var(--primary)' }}>
        <DatesIcon width={18} height={18} />
        <bdi>{stayDatesWithYear(booking)}</bdi>
      </p>
      <p className={styles.line}>
        <span className={`${look.inked} ${styles.chip}`} style={{ '--accent': 'var(--gold)' }}>
          <NightIcon width={14} height={14} />
          {counted(bookingNights(booking), 'ليلة')}
        </span>
        <span className={`${look.inked} ${styles.chip}`} style={{ '--accent': 'var(--secondary)' }}>
          <PeopleIcon width={14} height={14} />
          {counted(guestCount, 'شخص')}
        </span>
        <span className={`${look.inked} ${styles.price}`}>
          <bdi>{totalPrice}</bdi> {currency}
        </span>
      </p>
      <p className={styles.line}>
        <PaymentIcon width={18} height={18} />
        تدفع المبلغ للمالك مباشرة
      </p>
    </BookingCard>
  )
}

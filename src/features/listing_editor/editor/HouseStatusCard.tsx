import { useAtomValue } from 'jotai'
import FreeIcon from '~icons/ic/round-check-circle'
import BookedIcon from '~icons/ic/round-lock'
import { bookingsCell } from '../../../core/bookings/BookingController.ts'
import { bookingDayStatus } from '../../../core/bookings/bookingDayStatus.ts'
import { isBusyCell } from '../../../core/bookings/isBusyCell.ts'
import type { House } from '../../../core/houses/House.ts'
import styles from './HouseStatusCard.module.css'

const colors: Readonly<Record<string, string>> = { booked: 'var(--error)', maintenance: 'var(--warning)' }

/** Whether guests are in the house today. Nobody sets that by hand. */
export function HouseStatusCard({ house }: { house: House }) {
  const today = bookingDayStatus(house, useAtomValue(bookingsCell), useAtomValue(isBusyCell))
  const status = house.status === 'available' ? today : house.status
  const isBooked = status === 'booked'
  const Icon = isBooked ? BookedIcon : FreeIcon
  return (
    <section className={styles.card} style={{ '--accent': colors[status] ?? 'var(--success)' }}>
      <span className={styles.circle}>
        <Icon width={22} height={22} />
      </span>
      <div>
        <p>حالة المنزل</p>
        <strong className={styles.status}>{status.toUpperCase()}</strong>
        <p>{isBooked ? 'يتم التعيين تلقائيًا عند قبول حجز' : 'لا توجد حجوزات نشطة — المنزل متاح'}</p>
      </div>
    </section>
  )
}

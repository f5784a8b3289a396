import { useAtomValue } from 'jotai'
import FreeIcon from '~icons/ic/round-check-circle'
import BookedIcon from '~icons/ic/round-lock'
import { dayStatusCell } from '../../../core/bookings/dayStatusCell.ts'
import type { House } from '../../../core/houses/House.ts'
import styles from './HouseStatusCard.module.css'

const colors: Readonly<Record<string, string>> = { booked: 'var(--error)', maintenance: 'var(--warning)' }

/** Shows whether the house is booked today. This follows from its bookings: the owner can't change it here. */
export function HouseStatusCard({ house }: { house: House }) {
  const today = useAtomValue(dayStatusCell)(house)
  const status = house.status === 'available' ? today : house.status
  const isBooked = status === 'booked'
  const Icon = isBooked ? BookedIcon : FreeIcon
  return (
    <section
      className={styles.card}
      style={{ '--accent': status ? (colors[status] ?? 'var(--success)') : 'var(--text-muted)' }}
    >
      <span className={styles.circle}>
        <Icon width={22} height={22} />
      </span>
      <div>
        <p>حالة المنزل</p>
        <strong className={styles.status}>{status ? status.toUpperCase() : '—'}</strong>
        <p>
          {isBooked
            ? 'يتم التعيين تلقائيًا عند قبول حجز'
            : status
              ? 'لا توجد حجوزات نشطة — المنزل متاح'
              : 'غير معروفة حالياً'}
        </p>
      </div>
    </section>
  )
}

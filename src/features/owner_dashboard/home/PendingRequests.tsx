import { useAtomValue, useStore } from 'jotai'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { knownBookingsCell } from '../../../core/bookings/BookingController.ts'
import { ownerBookingsCell } from '../../../core/bookings/ownerBookingsCell.ts'
import { refreshOwnerDashboard } from '../../../core/bookings/refreshOwnerDashboard.ts'
import { OwnerBookingCard } from './OwnerBookingCard.tsx'
import styles from './OwnerHomeScreen.module.css'
import { Pill } from './Pill.tsx'
import { SectionTitle } from './SectionTitle.tsx'

/** The guests who wait for an answer. */
export function PendingRequests() {
  const store = useStore()
  const { pending } = useAtomValue(ownerBookingsCell)
  const { reading } = useAtomValue(knownBookingsCell)

  function content() {
    if (pending?.length) return pending.map((booking) => <OwnerBookingCard key={booking.id} booking={booking} />)
    if (reading === 'failed') {
      return <SectionNotRead contents="الطلبات" onRetry={() => void refreshOwnerDashboard(store, { force: true })} />
    }
    if (reading === 'awaited') return <ProgressRing />
    return <p className={styles.nothing}>لا توجد طلبات معلقة</p>
  }

  return (
    <section className={styles.list}>
      <SectionTitle title="الطلبات المعلقة">
        <Pill color="var(--warning)">{pending?.length ?? '—'}</Pill>
      </SectionTitle>
      {content()}
    </section>
  )
}

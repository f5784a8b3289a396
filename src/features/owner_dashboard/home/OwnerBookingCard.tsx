import { useStore } from 'jotai'
import ChatIcon from '~icons/ic/round-chat-bubble'
import AcceptIcon from '~icons/ic/round-check'
import RefuseIcon from '~icons/ic/round-close'
import HomeIcon from '~icons/ic/round-home'
import PendingIcon from '~icons/ic/round-pending'
import { acceptBookingFromUi } from '../../../app/bookings/acceptBookingFromUi.ts'
import { openRefusalDialog } from '../../../app/bookings/RefusalDialog.tsx'
import { useDecision } from '../../../app/bookings/useDecision.ts'
import { GlowActionChip } from '../../../app/widgets/selectors/GlowActionChip.tsx'
import { QuickTileRows } from '../../../app/widgets/tiles/QuickTileRows.tsx'
import { UserLines, UserText } from '../../../app/widgets/UserText.tsx'
import { Booking } from '../../../core/bookings/Booking.ts'
import styles from './OwnerBookingCard.module.css'
import { Pill } from './Pill.tsx'

const dayOf = (day: Date) => `${day.toLocaleDateString('en', { month: 'short' })} ${day.getDate()}`

/** A guest's request, with the two answers. */
export function OwnerBookingCard({ booking }: { booking: Booking }) {
  const store = useStore()
  const [running, decide] = useDecision()
  const { id, guestName, houseTitle, checkIn, requests } = booking
  const accept = () => void decide('accept', () => acceptBookingFromUi(store, id))

  return (
    <article className={styles.card}>
      <div className={styles.head}>
        <span className={styles.avatar}>{guestName.charAt(0).toUpperCase() || '?'}</span>
        <span className={styles.texts}>
          <UserText as="strong" className={styles.name} text={guestName} />
          <span className={styles.stay}>
            <HomeIcon width={14} height={14} />
            <UserText className={styles.house} text={houseTitle} />
          </span>
          <bdi className={styles.days}>
            {dayOf(checkIn)} – {dayOf(Booking.endOf(booking))}
          </bdi>
        </span>
        <Pill color="var(--warning)">
          <PendingIcon width={14} height={14} />
          قيد الانتظار
        </Pill>
      </div>
      {requests && (
        <p className={styles.requests}>
          <ChatIcon width={16} height={16} />
          <span>
            <UserLines text={requests} />
          </span>
        </p>
      )}
      <QuickTileRows columns={2}>
        <GlowActionChip
          label="قبول"
          icon={AcceptIcon}
          color="var(--success)"
          isLoading={!!running}
          onTap={running ? undefined : accept}
        />
        <GlowActionChip
          label="رفض"
          icon={RefuseIcon}
          color="var(--error)"
          isOutlined
          onTap={running ? undefined : () => void openRefusalDialog(booking)}
        />
      </QuickTileRows>
    </article>
  )
}

import { useState } from 'react'
import DatesIcon from '~icons/ic/round-calendar-month'
import ChatIcon from '~icons/ic/round-chat-bubble'
import AcceptIcon from '~icons/ic/round-check'
import RefuseIcon from '~icons/ic/round-close'
import HomeIcon from '~icons/ic/round-home'
import MessageIcon from '~icons/ic/round-message'
import WaitingIcon from '~icons/ic/round-pending'
import PeopleIcon from '~icons/ic/round-people'
import look from '../../../app/theme/look.module.css'
import { ActionButton } from '../../../app/widgets/buttons/ActionButton.tsx'
import { stayDates } from '../../../app/widgets/stay/stayDates.ts'
import { UserText } from '../../../app/widgets/UserText.tsx'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './ClientRequestCard.module.css'

interface ClientRequestCardProps {
  booking: Booking
  onAccept: () => Promise<void>
  onRefuse: () => void
  onChat: () => void
}

/** A guest's request, which waits for the owner's answer. */
export function ClientRequestCard({ booking, onAccept, onRefuse, onChat }: ClientRequestCardProps) {
  const { guestName, guestCount, houseTitle, requests } = booking
  const [isAccepting, setIsAccepting] = useState(false)
  const accept = async () => {
    setIsAccepting(true)
    await onAccept()
    setIsAccepting(false)
  }
  return (
    <article className={styles.card}>
      <header className={styles.header}>
        <span className={`${look.inked} ${styles.initial}`} aria-hidden>
          {[...guestName.trim()][0]?.toUpperCase() ?? '?'}
        </span>
        <div className={styles.guest}>
          <UserText as="h2" text={guestName} />
          <p>
            <PeopleIcon width={14} height={14} />
            {counted(guestCount, 'عميل')}
            <DatesIcon width={14} height={14} />
            <bdi dir="rtl">{stayDates(booking)}</bdi>
          </p>
        </div>
        <span className={`${look.inked} ${styles.status}`}>
          <WaitingIcon width={14} height={14} />
          قيد الانتظار
        </span>
      </header>
      <p className={styles.house}>
        <HomeIcon width={18} height={18} />
        <UserText text={houseTitle} />
      </p>
      <p className={styles.message}>
        <MessageIcon width={16} height={16} />
        <UserText as="em" lines={2} text={`"${requests || 'لا طلبات خاصة'}"`} />
      </p>
      <div className={styles.answers}>
        <ActionButton
          label="قبول"
          icon={AcceptIcon}
          color="var(--success)"
          isLoading={isAccepting}
          onTap={() => void accept()}
        />
        <ActionButton label="رفض" icon={RefuseIcon} color="var(--error)" onTap={isAccepting ? undefined : onRefuse} />
      </div>
      <ActionButton label="محادثة العميل" icon={ChatIcon} onTap={isAccepting ? undefined : onChat} />
    </article>
  )
}

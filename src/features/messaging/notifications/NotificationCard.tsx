import { useAtomValue } from 'jotai'
import ClockIcon from '~icons/ic/round-schedule'
import look from '../../../app/theme/look.module.css'
import press from '../../../app/theme/press.module.css'
import { UserText } from '../../../app/widgets/UserText.tsx'
import { minuteCell } from '../../../core/device/minuteCell.ts'
import type { AppNotification } from '../../../core/notifications/AppNotification.ts'
import { isolateFrench } from '../../../core/tools/direction.ts'
import { notificationTimeAgo } from '../../../core/tools/timeAgo.ts'
import styles from './NotificationCard.module.css'
import { notificationLook } from './notificationLook.ts'

interface NotificationCardProps {
  notification: AppNotification
  onTap: () => void
}

/** A notification. A tap marks it as read. */
export function NotificationCard({ notification, onTap }: NotificationCardProps) {
  const { title, body, type, isRead, timestamp } = notification
  const { label, icon: TypeIcon, color } = notificationLook(type)
  const now = useAtomValue(minuteCell)
  return (
    <button
      type="button"
      className={`${styles.card} ${press.pressable}`}
      data-unread={!isRead}
      style={{ '--accent': color, '--pressed': 0.98 }}
      onClick={onTap}
    >
      <span className={styles.bar} />
      <span className={styles.icon}>
        <TypeIcon width={20} height={20} />
      </span>
      <span className={styles.texts}>
        <span className={styles.line}>
          <UserText className={styles.title} text={title} />
          {!isRead && <span className={styles.dot} role="img" aria-label="جديد" />}
        </span>
        <UserText className={styles.body} lines={2} text={isolateFrench(body)} />
        <span className={styles.line}>
          <ClockIcon width={11} height={11} />
          <span className={styles.time}>{notificationTimeAgo(timestamp, now)}</span>
          <span className={`${styles.type} ${look.inked}`}>{label}</span>
        </span>
      </span>
    </button>
  )
}

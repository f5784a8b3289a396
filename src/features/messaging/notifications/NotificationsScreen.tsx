import { useAtomValue } from 'jotai'
import ReadAllIcon from '~icons/ic/round-done-all'
import BellIcon from '~icons/ic/round-notifications-active'
import NoneIcon from '~icons/ic/round-notifications-none'
import { profileBadgeCell } from '../../../app/shell/shellCells.ts'
import look from '../../../app/theme/look.module.css'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import {
  knownNotificationsCell,
  myNotificationsCell,
  notificationPollerCell,
} from '../../../core/notifications/NotifPolling.ts'
import { notReadText } from '../notReadText.ts'
import { NotificationCard } from './NotificationCard.tsx'
import styles from './NotificationsScreen.module.css'

/** The user's notifications, newest first. */
export function NotificationsScreen() {
  const poller = useAtomValue(notificationPollerCell)
  const notifications = useAtomValue(myNotificationsCell)
  const { reading, value } = useAtomValue(knownNotificationsCell)
  const unread = useAtomValue(profileBadgeCell)

  function noNotifications() {
    if (!value && reading === 'failed')
      return <SectionNotRead text={notReadText} onRetry={() => void poller.reload()} />
    if (!value) return <ProgressRing size={32} color="var(--warning)" />
    return (
      <>
        <span className={styles.circle}>
          <NoneIcon width={40} height={40} />
        </span>
        <strong>لا توجد إشعارات</strong>
        أنت على اطلاع!
        <span className={styles.line} />
      </>
    )
  }

  return (
    <PageFrame
      title="الإشعارات"
      showBack
      accentColor="var(--warning)"
      actions={
        unread > 0 && (
          <>
            <button
              type="button"
              className={`${styles.readAll} ${look.inked}`}
              style={{ '--accent': 'var(--success)' }}
              onClick={() => void poller.markAllRead()}
            >
              <ReadAllIcon width={16} height={16} />
              قراءة الكل
            </button>
            <span className={`${styles.count} ${look.inked}`}>
              <BellIcon width={14} height={14} />
              {unread} جديد
            </span>
          </>
        )
      }
      header={<div className={styles.underline} />}
    >
      {notifications.length ? (
        <div className={styles.list}>
          {notifications.map((notification) => (
            <NotificationCard
              key={notification.id}
              notification={notification}
              onTap={() => void poller.markRead(notification.id)}
            />
          ))}
        </div>
      ) : (
        <div className={styles.empty}>{noNotifications()}</div>
      )}
    </PageFrame>
  )
}

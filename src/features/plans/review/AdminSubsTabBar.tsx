import PeopleIcon from '~icons/ic/round-people'
import ReceiptIcon from '~icons/ic/round-receipt-long'
import styles from './AdminSubsTabBar.module.css'

interface AdminSubsTabBarProps {
  tab: 'requests' | 'users'
  /** Requests that wait for an admin. */
  pending: number
  onChange: (tab: 'requests' | 'users') => void
}

export function AdminSubsTabBar({ tab, pending, onChange }: AdminSubsTabBarProps) {
  return (
    <nav aria-label="الاشتراكات">
      <div className={styles.bar} role="tablist" data-tab={tab}>
        <button type="button" role="tab" aria-selected={tab === 'users'} onClick={() => onChange('users')}>
          <PeopleIcon width={18} height={18} />
          المستخدمون
        </button>
        <button type="button" role="tab" aria-selected={tab === 'requests'} onClick={() => onChange('requests')}>
          <ReceiptIcon width={18} height={18} />
          الطلبات
          {pending > 0 && <span className={styles.count}>{pending}</span>}
        </button>
      </div>
    </nav>
  )
}

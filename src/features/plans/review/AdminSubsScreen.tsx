import { useAtomValue } from 'jotai'
import { useState } from 'react'
import PeopleIcon from '~icons/ic/round-people'
import BadgeIcon from '~icons/ic/round-workspace-premium'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { allUsersCell } from '../../../core/people/AuthController.ts'
import { allSubscriptionRequestsCell } from '../../../core/plans/allSubscriptionRequestsCell.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './AdminSubsScreen.module.css'
import { AdminSubsTabBar } from './AdminSubsTabBar.tsx'
import { RequestsTab } from './RequestsTab.tsx'
import type { RequestFilters } from './requestGroups.ts'
import { UserPlansTab } from './UserPlansTab.tsx'

const allRequests: RequestFilters = { status: 'all', query: '', hiddenIds: new Set(), showsHidden: false }

/** The page where admins decide who has which plan: the owners' requests, and the users with their plans. */
export function AdminSubsScreen() {
  const [tab, setTab] = useState<'requests' | 'users'>('requests')
  const [filters, setFilters] = useState(allRequests)
  const users = useAtomValue(allUsersCell)
  const { value: requests = [] } = useAtomValue(allSubscriptionRequestsCell)
  const pending = requests.filter(({ status }) => status === 'pending').length

  return (
    <PageFrame
      title="الاشتراكات"
      showBack
      accentColor="var(--warning)"
      badgeText={pending ? counted(pending, 'طلب') : undefined}
      badgeIcon={BadgeIcon}
      actions={
        users.length > 0 && (
          <span className={styles.users}>
            <PeopleIcon width={14} height={14} />
            {users.length}
          </span>
        )
      }
      header={<AdminSubsTabBar tab={tab} pending={pending} onChange={setTab} />}
    >
      {tab === 'users' ? <UserPlansTab /> : <RequestsTab filters={filters} onFilter={setFilters} />}
    </PageFrame>
  )
}

import { useAtomValue, useSetAtom } from 'jotai'
import MegaphoneIcon from '~icons/ic/round-campaign'
import PeopleIcon from '~icons/ic/round-people'
import OpenedIcon from '~icons/ic/round-visibility'
import type { Icon } from '../../../app/Icon.ts'
import { SendIcon } from '../../../app/SendIcon.tsx'
import look from '../../../app/theme/look.module.css'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { PullToRefresh } from '../../../app/widgets/PullToRefresh.tsx'
import { minuteCell } from '../../../core/device/minuteCell.ts'
import { Broadcast, broadcastHistoryCell } from '../../../core/notifications/Broadcast.ts'
import { userCountsCell } from '../../../core/plans/userCountsCell.ts'
import { BroadcastComposeCard } from './BroadcastComposeCard.tsx'
import { BroadcastHistorySection } from './BroadcastHistorySection.tsx'
import styles from './BroadcastScreen.module.css'

/** The page where an admin sends a message to all users. */
export function BroadcastScreen() {
  const { value: counts } = useAtomValue(userCountsCell)
  const { value: history } = useAtomValue(broadcastHistoryCell)
  const countAgain = useSetAtom(userCountsCell)
  const readAgain = useSetAtom(broadcastHistoryCell)
  const now = useAtomValue(minuteCell)

  return (
    <PageFrame
      title="إشعارات فورية"
      showBack
      accentColor="var(--warning)"
      badgeIcon={MegaphoneIcon}
      badgeText="بث"
      header={<div className={styles.line} />}
    >
      <PullToRefresh onRefresh={() => Promise.all([countAgain(), readAgain()])}>
        <div className={styles.page}>
          <div className={styles.figures}>
            <Figure icon={PeopleIcon} color="var(--primary)" label="إجمالي المستخدمين" value={counts?.total ?? '—'} />
            <Figure
              icon={SendIcon}
              color="var(--warning)"
              label="أُرسلت اليوم"
              value={history ? history.filter((broadcast) => Broadcast.isSentToday(broadcast, now)).length : '—'}
            />
            <Figure icon={OpenedIcon} color="var(--success)" label="معدل الفتح" value="—" />
          </div>
          <BroadcastComposeCard />
          <BroadcastHistorySection />
        </div>
      </PullToRefresh>
    </PageFrame>
  )
}

interface FigureProps {
  icon: Icon
  color: string
  label: string
  value: string | number
}

const Figure = ({ icon: FigureIcon, color, label, value }: FigureProps) => (
  <div className={styles.figure} style={{ '--accent': color }}>
    <span className={styles.icon}>
      <FigureIcon width={14} height={14} />
    </span>
    <strong className={look.inked}>{value}</strong>
    <span className={styles.label}>{label}</span>
  </div>
)

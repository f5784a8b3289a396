import { useAtom, useStore } from 'jotai'
import { useRef, useState } from 'react'
import NoneIcon from '~icons/ic/outline-check-circle'
import DismissedIcon from '~icons/ic/round-cancel'
import ReviewedIcon from '~icons/ic/round-check-circle'
import FlagIcon from '~icons/ic/round-flag'
import PendingIcon from '~icons/ic/round-pending'
import { LongList } from '../../../app/widgets/LongList.tsx'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { PullToRefresh } from '../../../app/widgets/PullToRefresh.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { FilterChips } from '../../../app/widgets/selectors/FilterChips.tsx'
import { CountTiles } from '../../../app/widgets/tiles/CountTiles.tsx'
import { reportsCell } from '../../../core/reports/reportsCell.ts'
import { ReportCard } from './ReportCard.tsx'
import styles from './ReportsScreen.module.css'

const counters = [
  { status: 'pending', label: 'قيد الانتظار', icon: PendingIcon, color: 'var(--warning)' },
  { status: 'actioned', label: 'تمت المراجعة', icon: ReviewedIcon, color: 'var(--primary)' },
  { status: 'dismissed', label: 'مرفوض', icon: DismissedIcon, color: 'var(--success)' },
]
const chips = [
  { value: 'all', label: 'الكل', color: 'var(--text-primary)' },
  { value: 'pending', label: 'الانتظار', color: 'var(--warning)' },
  { value: 'actioned', label: 'مراجعة', color: 'var(--primary)' },
  { value: 'dismissed', label: 'مرفوض', color: 'var(--success)' },
]

/** The users' reports about each other, on which admins decide here. */
export function ReportsScreen() {
  const store = useStore()
  const scroller = useRef<HTMLDivElement>(null)
  const [{ value: reports, reading }, readAgain] = useAtom(reportsCell)
  const [filter, setFilter] = useState('all')
  const shown = reports?.filter(({ status }) => filter === 'all' || status === filter)
  const count = (status: string) => shown?.filter((report) => report.status === status).length
  const pending = count('pending')

  return (
    <PageFrame
      title="البلاغات"
      showBack
      accentColor="var(--error)"
      badgeText={pending ? String(pending) : undefined}
      badgeIcon={FlagIcon}
    >
      <PullToRefresh onRefresh={readAgain} scrollRef={scroller} className={styles.page}>
        <CountTiles tiles={counters.map((counter) => ({ ...counter, count: count(counter.status) }))} />
        <FilterChips choices={chips} chosen={filter} onChoose={setFilter} />
        {shown?.length ? (
          <LongList items={shown} keyOf={({ id }) => id} heightOf={() => 240} scroller={scroller}>
            {(report) => <ReportCard report={report} store={store} />}
          </LongList>
        ) : (
          <div className={styles.none}>
            {shown ? (
              <>
                <NoneIcon width={52} height={52} />
                لا توجد بلاغات
              </>
            ) : reading === 'failed' ? (
              <SectionNotRead contents="البلاغات" onRetry={() => void readAgain()} />
            ) : (
              <ProgressRing size={28} color="var(--error)" />
            )}
          </div>
        )}
      </PullToRefresh>
    </PageFrame>
  )
}

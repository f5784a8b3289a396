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
import { reportsCell } from '../../../core/reports/reportsCell.ts'
import { ReportCard } from './ReportCard.tsx'
import styles from './ReportsScreen.module.css'

const counters = [
  { status: 'pending', label: 'قيد الانتظار', icon: PendingIcon, color: 'var(--warning)' },
  { status: 'actioned', label: 'تمت المراجعة', icon: ReviewedIcon, color: 'var(--primary)' },
  { status: 'dismissed', label: 'مرفوض', icon: DismissedIcon, color: 'var(--success)' },
]
const chips = [
  { status: 'all', label: 'الكل', color: 'var(--text-primary)' },
  { status: 'pending', label: 'الانتظار', color: 'var(--warning)' },
  { status: 'actioned', label: 'مراجعة', color: 'var(--primary)' },
  { status: 'dismissed', label: 'مرفوض', color: 'var(--success)' },
]

/** What users report about each other, and the admins' answers. */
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
        <div className={styles.counters}>
          {counters.map(({ status, label, icon: CounterIcon, color }) => (
            <div key={status} className={styles.counter} style={{ '--accent': color }}>
              <CounterIcon width={16} height={16} />
              <strong>{count(status) ?? '—'}</strong>
              <span>{label}</span>
            </div>
          ))}
        </div>
        <div className={styles.chips}>
          {chips.map(({ status, label, color }) => (
            <button
              key={status}
              type="button"
              className={styles.chip}
              aria-pressed={status === filter}
              style={{ '--accent': color }}
              onClick={() => setFilter(status)}
            >
              {label}
            </button>
          ))}
        </div>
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

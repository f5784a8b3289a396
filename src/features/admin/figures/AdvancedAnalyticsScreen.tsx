import { useAtomValue, useStore } from 'jotai'
import { useState } from 'react'
import CalendarIcon from '~icons/ic/round-calendar-today'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { SwipedTabs } from '../../../app/widgets/SwipedTabs.tsx'
import { Dropdown } from '../../../app/widgets/selectors/Dropdown.tsx'
import { todayCell } from '../../../core/device/todayCell.ts'
import styles from './AdvancedAnalyticsScreen.module.css'
import { GrowthTab } from './GrowthTab.tsx'
import { OverviewTab } from './OverviewTab.tsx'
import { RevenueTab } from './RevenueTab.tsx'
import { refreshFigures } from './refreshFigures.ts'
import { useStatistics } from './useStatistics.ts'

const tabs = [
  { label: 'نظرة عامة', Content: OverviewTab },
  { label: 'الإيرادات', Content: RevenueTab },
  { label: 'النمو', Content: GrowthTab },
]

/** Revenue and growth, month by month. */
export function AdvancedAnalyticsScreen() {
  const store = useStore()
  const { value: figures, reading } = useStatistics()
  const thisYear = useAtomValue(todayCell).getFullYear()
  const [chosenYear, setYear] = useState<number>()
  const year = chosenYear ?? thisYear
  const refresh = () => refreshFigures(store)

  return (
    <PageFrame
      title="تحليلات متقدمة"
      showBack
      accentColor="var(--success)"
      header={
        <div className={styles.year}>
          <CalendarIcon width={18} height={18} />
          <Dropdown
            label="السنة"
            value={String(year)}
            options={Array.from({ length: 8 }, (_, index) => String(thisYear - 3 + index))}
            onChange={(chosen) => setYear(Number(chosen))}
          />
        </div>
      }
    >
      <SwipedTabs
        tabs={tabs.map(({ label, Content }) => ({
          label,
          content: (
            <div className={styles.page}>
              {figures ? (
                <Content figures={figures} year={year} />
              ) : reading === 'failed' ? (
                <SectionNotRead contents="الأرقام" onRetry={() => void refresh()} />
              ) : (
                <div className={styles.coming}>
                  <ProgressRing size={28} color="var(--success)" />
                </div>
              )}
            </div>
          ),
        }))}
        onRefresh={refresh}
      />
    </PageFrame>
  )
}

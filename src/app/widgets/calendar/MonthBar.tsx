import PreviousIcon from '~icons/ic/round-chevron-left'
import NextIcon from '~icons/ic/round-chevron-right'
import { arabicMonthNames } from '../../../core/tools/monthNames.ts'
import { CalendarNavButton } from './CalendarNavButton.tsx'
import styles from './MonthBar.module.css'

interface MonthBarProps {
  month: Date
  /** Called with the first day of the month before or after it. */
  onChange: (month: Date) => void
}

/** Shows the month of a calendar, with buttons to its neighbours, in the accent colour around it. */
export function MonthBar({ month, onChange }: MonthBarProps) {
  const go = (months: number) => onChange(new Date(month.getFullYear(), month.getMonth() + months, 1))
  return (
    <div className={styles.bar} dir="ltr">
      <CalendarNavButton icon={PreviousIcon} label="الشهر السابق" onTap={() => go(-1)} />
      <p className={styles.month} aria-live="polite">
        <strong className={styles.name}>{arabicMonthNames[month.getMonth()]}</strong>
        {month.getFullYear()}
      </p>
      <CalendarNavButton icon={NextIcon} label="الشهر التالي" onTap={() => go(1)} />
    </div>
  )
}

import type { ReactNode } from 'react'
import CloseIcon from '~icons/ic/round-close'
import RangeIcon from '~icons/ic/round-date-range'
import { counted } from '../../core/tools/counted.ts'
import { readDay } from '../../core/tools/days.ts'
import { departureOf, nightsOf, type Selection } from './chooseDay.ts'
import styles from './SelectionBanner.module.css'

const dayAndMonth = (day: string) => {
  const date = readDay(day)
  return `${date.getDate()}/${date.getMonth() + 1}`
}

interface SelectionBannerProps {
  selection: Selection
  onClear: () => void
  /** A text that helps to choose the day of departure. */
  hint?: ReactNode
}

/** Shows the chosen days, and how many nights they make. */
export function SelectionBanner({ selection, onClear, hint }: SelectionBannerProps) {
  const { checkIn } = selection
  const departure = departureOf(selection)
  if (!checkIn) return null
  return (
    <div className={styles.banner} role="status">
      <RangeIcon width={18} height={18} />
      <p>
        {departure ? (
          <>
            <bdi>{dayAndMonth(checkIn)}</bdi> ←{' '}
            <bdi>
              {dayAndMonth(departure)}/{readDay(departure).getFullYear()}
            </bdi>{' '}
            · {counted(nightsOf(selection), 'ليلة')}
          </>
        ) : (
          <>
            دخول: <bdi>{dayAndMonth(checkIn)}</bdi> — اختر الخروج
            {hint && <small className={styles.hint}>{hint}</small>}
          </>
        )}
      </p>
      <button type="button" className={styles.clear} aria-label="إلغاء التحديد" onClick={onClear}>
        <CloseIcon width={16} height={16} />
      </button>
    </div>
  )
}

import look from '../../theme/look.module.css'
import styles from './CalendarDay.module.css'
import { dayName } from './dayName.ts'

const letters = { past: '', taken: '', lastDay: '', free: '', between: look.inked, end: look.accentFill }
const words = {
  past: undefined,
  taken: 'محجوز',
  lastDay: 'محجوز، يمكن المغادرة فيه',
  free: 'متاح',
  between: 'محدد',
  end: 'محدد',
}

interface CalendarDayProps {
  day: Date
  /**
   * "end" is the day of arrival or departure, "between" a day of the stay between them. "lastDay" is a taken one on which
   * the stay may still end.
   */
  state: 'past' | 'taken' | 'lastDay' | 'end' | 'between' | 'free'
  isToday: boolean
  onTap: (day: Date) => void
}

/** A day of a calendar in which a stay is chosen, in the accent colour around it. */
export function CalendarDay({ day, state, isToday, onTap }: CalendarDayProps) {
  return (
    <button
      type="button"
      className={`${styles.day} ${letters[state]}`}
      data-state={state}
      aria-label={dayName(day, words[state])}
      disabled={state === 'past' || state === 'taken'}
      aria-pressed={state === 'end' || state === 'between'}
      aria-current={isToday ? 'date' : undefined}
      onClick={() => onTap(day)}
    >
      {day.getDate()}
    </button>
  )
}

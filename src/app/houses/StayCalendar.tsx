import { useAtomValue } from 'jotai'
import { type ReactNode, useState } from 'react'
import { hasTakenNight } from '../../core/bookings/hasTakenNight.ts'
import { todayCell } from '../../core/device/todayCell.ts'
import { dayText, readDay } from '../../core/tools/days.ts'
import { CalendarDay } from '../widgets/calendar/CalendarDay.tsx'
import { CalendarLegendItem } from '../widgets/calendar/CalendarLegendItem.tsx'
import { MonthBar } from '../widgets/calendar/MonthBar.tsx'
import { MonthGrid } from '../widgets/calendar/MonthGrid.tsx'
import { SectionNotRead } from '../widgets/SectionNotRead.tsx'
import type { Selection } from './chooseDay.ts'
import { SelectionBanner } from './SelectionBanner.tsx'
import styles from './StayCalendar.module.css'
import type { HouseDays } from './useHouseDays.ts'

interface StayCalendarProps {
  days: HouseDays
  selection: Selection
  onTap: (day: Date) => void
  onClear: () => void
  /** True if the stay may end on the day on which another one begins. */
  endsOnTaken?: boolean
  /** A text that helps to choose the day of departure. */
  hint?: ReactNode
}

/** The calendar of a house, with its free and taken days and the stay that is being chosen. */
export function StayCalendar({ days, selection, onTap, onClear, endsOnTaken = false, hint }: StayCalendarProps) {
  const { reading, isTaken, readAgain } = days
  const { checkIn, checkOut } = selection
  const today = dayText(useAtomValue(todayCell))
  // Days that were chosen before a reload are known only after the first frame.
  const [turnedTo, setMonth] = useState<string>()
  const month = readDay(turnedTo ?? checkIn ?? today)
  const turnTo = (shown: Date) => setMonth(dayText(shown))

  function stateOf(date: Date) {
    const day = dayText(date)
    if (day < today) return 'past'
    // Checked first, since another stay may begin on the day of departure.
    if (day === checkOut && day !== checkIn) return 'end'
    if (isTaken(date)) return endsOnTaken && mayEndOn(date) ? 'lastDay' : 'taken'
    if (day === checkIn) return 'end'
    return checkIn && checkOut && checkIn < day && day < checkOut ? 'between' : 'free'
  }
  function clear(): void {
    // The month on show may be there only because the stay begins in it.
    turnTo(month)
    onClear()
  }
  const mayEndOn = (date: Date) =>
    !!checkIn && !checkOut && checkIn < dayText(date) && !hasTakenNight(readDay(checkIn), date, isTaken)

  if (reading === 'failed') return <SectionNotRead contents="التوافر" onRetry={readAgain} />
  return (
    <div>
      <div className={styles.header}>
        <MonthBar month={month} onChange={turnTo} />
      </div>
      <div className={styles.legend} dir="ltr">
        <CalendarLegendItem color="var(--success)" label="متاح" />
        <CalendarLegendItem color="var(--error)" label="محجوز" />
        <CalendarLegendItem color="var(--accent)" label="محدد" />
      </div>
      <div className={styles.days} inert={reading === 'awaited'}>
        <MonthGrid month={month}>
          {(day) => <CalendarDay day={day} state={stateOf(day)} isToday={dayText(day) === today} onTap={onTap} />}
        </MonthGrid>
      </div>
      <SelectionBanner selection={selection} onClear={clear} hint={hint} />
    </div>
  )
}

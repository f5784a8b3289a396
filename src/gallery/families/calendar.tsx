import { useState } from 'react'
import { CalendarDay } from '../../app/widgets/calendar/CalendarDay.tsx'
import { CalendarLegendItem } from '../../app/widgets/calendar/CalendarLegendItem.tsx'
import { LegendSwatch } from '../../app/widgets/calendar/LegendSwatch.tsx'
import { MonthBar } from '../../app/widgets/calendar/MonthBar.tsx'
import { MonthGrid } from '../../app/widgets/calendar/MonthGrid.tsx'
import { nightsBetween } from '../../core/tools/days.ts'
import { Example } from '../Example.tsx'

export const title = 'Calendar'

const today = new Date(2026, 2, 10)

function stateOf(day: Date) {
  const distance = nightsBetween(today, day)
  if (distance < 0) return 'past'
  if (distance === 3 || distance === 8) return 'end'
  if (distance > 3 && distance < 8) return 'between'
  return distance > 11 && distance < 15 ? 'taken' : 'free'
}

export default function Calendar() {
  const [month, setMonth] = useState(today)
  const weekend = (weekday: number) => (weekday === 0 || weekday === 5 ? 'var(--secondary)' : undefined)
  return (
    <>
      <Example name="MonthBar, MonthGrid with CalendarDay, CalendarLegendItem">
        <MonthBar month={month} onChange={setMonth} />
        <div style={{ display: 'flex', justifyContent: 'center', gap: 16 }}>
          <CalendarLegendItem color="var(--success)" label="متاح" />
          <CalendarLegendItem color="var(--error)" label="محجوز" />
          <CalendarLegendItem color="var(--primary)" label="محدد" />
        </div>
        <MonthGrid month={month}>
          {(day) => (
            <CalendarDay day={day} state={stateOf(day)} isToday={day.getTime() === today.getTime()} onTap={() => {}} />
          )}
        </MonthGrid>
      </Example>
      <Example name="LegendSwatch">
        <div style={{ display: 'flex', gap: 16 }}>
          <LegendSwatch color="var(--gold)" opacity={1} />
          <LegendSwatch color="var(--error)" opacity={0.6} />
          <LegendSwatch color="var(--success)" opacity={0.2} />
        </div>
      </Example>
      <Example name="MonthGrid with days of its caller, six weeks">
        <MonthGrid month={new Date(2026, 7, 1)} weekdayColor={weekend}>
          {(day) => <div style={{ textAlign: 'center' }}>{day.getDate()}</div>}
        </MonthGrid>
      </Example>
    </>
  )
}

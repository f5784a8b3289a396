import type { ReactNode } from 'react'
import styles from './MonthGrid.module.css'
import { weeksOf } from './weeksOf.ts'

const weekdays = ['أحد', 'إثنين', 'ثلاثاء', 'أربعاء', 'خميس', 'جمعة', 'سبت']

interface MonthGridProps {
  /** Any day of the month. */
  month: Date
  /** Draws a day, at the midnight with which it begins. The cell is 40 high. */
  children: (day: Date) => ReactNode
  /** The colour of a weekday's name, Sunday being 0. */
  weekdayColor?: (weekday: number) => string | undefined
}

/** The weeks of a month, Sunday first and left to right, whatever the direction around them. */
export function MonthGrid({ month, children: drawDay, weekdayColor }: MonthGridProps) {
  return (
    <table className={styles.grid} dir="ltr">
      <thead>
        <tr>
          {weekdays.map((name, weekday) => (
            <th key={name} scope="col" style={{ color: weekdayColor?.(weekday) }}>
              {name}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {weeksOf(month).map((week, row) => (
          <tr key={week.find((day) => day)?.getTime()}>
            {week.map((day, column) => (
              <td key={day?.getTime() ?? `${row}/${column}`}>{day && drawDay(day)}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}

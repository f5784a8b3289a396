import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { useIsVisible } from '../../../app/navigation/layerContext.ts'
import { CalendarDay } from '../../../app/widgets/calendar/CalendarDay.tsx'
import { CalendarLegendItem } from '../../../app/widgets/calendar/CalendarLegendItem.tsx'
import { MonthBar } from '../../../app/widgets/calendar/MonthBar.tsx'
import { MonthGrid } from '../../../app/widgets/calendar/MonthGrid.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { sessionEndCell } from '../../../core/backend/session.ts'
import { isBusyCell } from '../../../core/bookings/isBusyCell.ts'
import { every } from '../../../core/device/every.ts'
import { todayCell } from '../../../core/device/todayCell.ts'
import { busyDaysControllerCell, houseCalendarCell } from '../../../core/houses/BusyDaysController.ts'
import styles from './AvailabilityCalendar.module.css'
import { chooseDay, type Selection } from './chooseDay.ts'
import { SelectionBanner } from './SelectionBanner.tsx'

/** Shows on which days a house is free, and how many nights lie between two of them. */
export function AvailabilityCalendar({ houseId }: { houseId: string }) {
  const reading = useAtomValue(houseCalendarCell(houseId))
  const busyDays = useAtomValue(busyDaysControllerCell)
  const isBusy = useAtomValue(isBusyCell)
  const today = useAtomValue(todayCell)
  const [month, setMonth] = useState(today)
  const [selection, setSelection] = useState<Selection>({})
  const isTaken = (day: Date) => isBusy(houseId, day)

  // Others book while the user thinks it over.
  const isVisible = useIsVisible()
  const ended = useAtomValue(sessionEndCell)
  useEffect(() => {
    if (!isVisible) return
    const load = () => void busyDays.loadHouse(houseId)
    load()
    return every(60_000, load, ended)
  }, [isVisible, busyDays, houseId, ended])

  function stateOf(day: Date) {
    const { checkIn, checkOut } = selection
    if (day < today) return 'past'
    if (isTaken(day)) return 'taken'
    if (isSame(day, checkIn) || isSame(day, checkOut)) return 'end'
    return checkIn && checkOut && checkIn < day && day < checkOut ? 'between' : 'free'
  }

  if (reading === 'failed')
    return <SectionNotRead contents="التوافر" onRetry={() => void busyDays.loadHouse(houseId)} />
  return (
    <div>
      <div className={styles.header}>
        <MonthBar month={month} onChange={setMonth} />
      </div>
      <div className={styles.legend} dir="ltr">
        <CalendarLegendItem color="var(--success)" label="متاح" />
        <CalendarLegendItem color="var(--error)" label="محجوز" />
        <CalendarLegendItem color="var(--accent)" label="محدد" />
      </div>
      <div className={styles.days} inert={reading === 'awaited'}>
        <MonthGrid month={month}>
          {(day) => (
            <CalendarDay
              day={day}
              state={stateOf(day)}
              isToday={isSame(day, today)}
              onTap={() => setSelection(chooseDay(selection, day, isTaken))}
            />
          )}
        </MonthGrid>
      </div>
      <SelectionBanner selection={selection} onClear={() => setSelection({})} />
    </div>
  )
}

const isSame = (day: Date, other: Date | undefined) => day.getTime() === other?.getTime()

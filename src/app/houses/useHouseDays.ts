import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import type { Reading } from '../../core/backend/Known.ts'
import { sessionEndCell } from '../../core/backend/session.ts'
import { isBusyCell } from '../../core/bookings/isBusyCell.ts'
import { every } from '../../core/device/every.ts'
import { busyDaysControllerCell, houseCalendarCell } from '../../core/houses/BusyDaysController.ts'
import { useIsVisible } from '../navigation/layerContext.ts'

/** On which days a house is taken, by guests or by its owner. */
export interface HouseDays {
  /** Until this is "done", no day may be shown as free. */
  readonly reading: Reading
  readonly isTaken: (day: Date) => boolean
  readonly readAgain: () => void
}

/** Keeps the days of a house up to date while the page is shown, since others may book meanwhile. */
export function useHouseDays(houseId: string): HouseDays {
  const reading = useAtomValue(houseCalendarCell(houseId))
  const busyDays = useAtomValue(busyDaysControllerCell)
  const isBusy = useAtomValue(isBusyCell)
  const isVisible = useIsVisible()
  const ended = useAtomValue(sessionEndCell)
  useEffect(() => {
    if (!isVisible) return
    const load = () => void busyDays.loadHouse(houseId)
    load()
    return every(60_000, load, ended)
  }, [isVisible, busyDays, houseId, ended])

  return {
    reading,
    isTaken: (day) => isBusy(houseId, day),
    readAgain: () => void busyDays.loadHouse(houseId),
  }
}

import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import type { Reading } from '../backend/Known.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { todayCell } from '../device/todayCell.ts'
import { attempt } from '../tools/attempt.ts'
import { dayText, todayText } from '../tools/days.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { Readings } from '../tools/Readings.ts'
import type { BusyRange } from './BusyRange.ts'
import { type HouseService, houseServiceCell } from './HouseService.ts'
import type { Refresh } from './refresh.ts'

const rangesCell = atom<readonly BusyRange[]>([])
/**
 * The known stays and blocks of everybody: those that touch today, and the whole calendar of each house that was
 * opened.
 */
export const busyRangesCell = atom((get) => get(rangesCell))

const calendarReadingsCell = atom<ReadonlyMap<string, Reading>>(new Map())
/**
 * Whether a house's calendar has been read; once "done" it stays so. Until then a day without a stay may still be
 * taken.
 */
export const houseCalendarCell = atomFamily((houseId: string) =>
  atom((get) => get(calendarReadingsCell).get(houseId) ?? 'awaited'),
)

/** The day for which the app has read which houses are taken. */
const knownDayCell = atom('')
/**
 * Whether the app knows if a house is taken today; without an id, if it knows that of all houses. Offline it doesn't.
 */
export const isTodayKnownCell = atom((get) => {
  const isDayKnown = get(knownDayCell) === dayText(get(todayCell))
  const readings = get(calendarReadingsCell)
  return (houseId = ''): boolean => isDayKnown || readings.get(houseId) === 'done'
})

/** Feed, map and bookings are refreshed together: within this time one request serves them all. */
const pause = 10_000

/** Keeps which houses are taken, and when. A failed request keeps what is known. */
export class BusyDaysController {
  private readAt = Number.NEGATIVE_INFINITY
  private readonly readings = new Readings()

  constructor(
    private readonly store: Store,
    private readonly service: HouseService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads which houses are taken today. Call with every refresh of feed, map or bookings. */
  async refreshToday({ force = false }: Refresh = {}): Promise<void> {
    if (force || elapsedSince(this.readAt) >= pause) await this.readToday()
  }

  /** Reads the whole calendar of one house, for its page and for booking it. */
  async loadHouse(houseId: string): Promise<void> {
    const ranges = await attempt('[BusyDaysController.loadHouse] failed: ', () => this.service.getBusyDaysOf(houseId))
    if (ranges) this.replace((known) => known.houseId === houseId, ranges)
    if (this.ended.aborted) return
    const reading = ranges || this.store.get(houseCalendarCell(houseId)) === 'done' ? 'done' : 'failed'
    this.store.set(calendarReadingsCell, (readings) => new Map(readings).set(houseId, reading))
  }

  /** Call when a booking of this house was decided. */
  async reload(houseId: string): Promise<void> {
    await Promise.all([this.readToday(), this.loadHouse(houseId)])
  }

  private async readToday(): Promise<void> {
    this.readAt = Date.now()
    const isNews = this.readings.begin()
    const today = todayText()
    const ranges = await attempt('[BusyDaysController.readToday] failed: ', () => this.service.getBusyHouses(today))
    if (!ranges) this.readAt = Number.NEGATIVE_INFINITY
    if (!ranges || !isNews() || this.ended.aborted) return
    this.replace(({ checkIn, checkOut }) => checkIn <= today && today <= checkOut, ranges)
    this.store.set(knownDayCell, today)
  }

  private replace(isOld: (range: BusyRange) => boolean, ranges: readonly BusyRange[]): void {
    if (this.ended.aborted) return
    this.store.set(rangesCell, (known) => [...known.filter((range) => !isOld(range)), ...ranges])
  }
}

export const busyDaysControllerCell = atom(
  (get) => new BusyDaysController(get(storeCell), get(houseServiceCell), get(sessionEndCell)),
)

import { atom, useAtomValue } from 'jotai'
import { useEffect, useRef } from 'react'
import { bookingsCell } from '../../core/bookings/BookingController.ts'
import { bookingDayStatus } from '../../core/bookings/bookingDayStatus.ts'
import { isBusyCell } from '../../core/bookings/isBusyCell.ts'
import { feedControllerCell, type HouseList, houseListsCell } from '../../core/houses/FeedController.ts'
import { filterHouses } from '../../core/houses/filterHouses.ts'
import { heldHousesCell } from '../../core/houses/HeldHousesController.ts'
import type { House } from '../../core/houses/House.ts'
import { ListFilters } from '../../core/houses/ListFilters.ts'
import { isShownToClientsCell, visibleHousesCell, visibleSavedHousesCell } from '../../core/houses/visibleHousesCell.ts'

export interface ShownHouses {
  readonly houses: readonly House[]
  readonly isBookedToday: (house: House) => boolean
  /** What the backend has answered. Until then the houses are those that the phone knows. */
  readonly list: HouseList
}

/** Where the backend has answered, nobody has to go through all that the phone knows. */
const noHousesCell = atom<readonly House[]>([])

/** While the user types nobody is asked for half a word. */
const typingPause = 400

/** What the tab lists. Saved houses are in it wherever they stand in the order of all. */
export function useShownHouses(filters: ListFilters): ShownHouses {
  const list = useAtomValue(houseListsCell)(filters)
  const answer = filters.savedOnly ? undefined : list.ids
  const known = useAtomValue(filters.savedOnly ? visibleSavedHousesCell : answer ? noHousesCell : visibleHousesCell)
  const held = useAtomValue(heldHousesCell)
  const isShown = useAtomValue(isShownToClientsCell)
  const bookings = useAtomValue(bookingsCell)
  const isBusy = useAtomValue(isBusyCell)
  useAskedList(filters)

  const isBookedToday = (house: House) => bookingDayStatus(house, bookings, isBusy) === 'booked'
  const houses = answer
    ? answer.flatMap((id) => held.get(id) ?? []).filter(isShown)
    : filterHouses(known, filters, isBookedToday)
  return { houses, isBookedToday, list }
}

/** Asks the backend for what the filters let through, a moment after the last letter. */
function useAskedList(filters: ListFilters): void {
  const feed = useAtomValue(feedControllerCell)
  const asked = useRef(filters)
  const key = ListFilters.listKey(filters)

  // biome-ignore lint/correctness/useExhaustiveDependencies: filters that ask for the same list are no others
  useEffect(() => {
    if (filters.savedOnly) return
    const isTyping = filters.searchQuery !== asked.current.searchQuery && filters.searchQuery !== ''
    const ask = () => {
      asked.current = filters
      void feed.show(filters)
    }
    const timer = setTimeout(ask, isTyping ? typingPause : 0)
    return () => clearTimeout(timer)
  }, [feed, key, filters.savedOnly])
}

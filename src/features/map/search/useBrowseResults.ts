import { useAtomValue, useStore } from 'jotai'
import { useDeferredValue, useEffect, useState } from 'react'
import { findHouses } from '../../../core/houses/findHouses.ts'
import { heldHousesCell, heldHousesControllerCell } from '../../../core/houses/HeldHousesController.ts'
import type { House } from '../../../core/houses/House.ts'
import { ListFilters, type ListingMode } from '../../../core/houses/ListFilters.ts'
import { housesOnMapCell, isBookedTodayCell, searchedHousesCell } from '../housesOnMap.ts'
import { askedFilters, type BrowseFilters, browseResults } from './BrowseFilters.ts'

/** While the user types nobody is asked for half a word. */
const typingPause = 400

interface BrowseResults {
  readonly results: readonly House[]
  readonly isBookedToday: (house: House) => boolean
}

/** What the filters let through of the houses on the map and of all others that the phone knows. */
export function useBrowseResults(current: BrowseFilters, mode: ListingMode): BrowseResults {
  // The letter that was typed stands there at once, and the list follows.
  const filters = useDeferredValue(current)
  const houses = useAtomValue(searchedHousesCell)
  const isBookedToday = useAtomValue(isBookedTodayCell)
  return { results: browseResults(houses, filters, mode, isBookedToday), isBookedToday }
}

/** Asks the backend for more, when the typing pauses. Answers whether that is under way. */
export function useAskedBackend(filters: BrowseFilters, mode: ListingMode): boolean {
  const store = useStore()
  const asked = askedFilters(filters, mode)
  const key = ListFilters.listKey(asked)
  const [answered, setAnswered] = useState<string>()

  // biome-ignore lint/correctness/useExhaustiveDependencies: filters that ask for the same list are no others
  useEffect(() => {
    let isOver = false
    const ask = async () => {
      await findHouses(store, asked)
      if (!isOver) setAnswered(key)
    }
    const timer = setTimeout(ask, typingPause)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [store, key])
  return answered !== key
}

/** A pin's row can't be searched by its words or amenities: the whole houses come when the search is opened. */
export function useWholeHouses(): void {
  const store = useStore()
  useEffect(() => {
    const held = store.get(heldHousesCell)
    const missing = store.get(housesOnMapCell).filter(({ id }) => !held.has(id))
    if (missing.length) void store.get(heldHousesControllerCell).loadHousesById(missing.map(({ id }) => id))
  }, [store])
}

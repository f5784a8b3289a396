import { useAtomValue, useStore } from 'jotai'
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  feedControllerCell,
  feedHousesCell,
  feedReadingCell,
  hasMoreHousesCell,
  isLoadingMoreCell,
} from '../../core/houses/FeedController.ts'
import type { ListFilters } from './ListFilters.ts'
import type { ShownHouses } from './useShownHouses.ts'

/** A filter may let nothing of many pages through. After so many the user has to ask for more. */
const mostInARow = 10
/** The next page is on its way before the end comes into sight. */
const ahead = 800
/** While the user types he wants no pages for half a word. */
const typingPause = 400

/**
 * Reads the next page when the list nears its end or does not fill the screen. Answers whether more may still come
 * without the user doing anything.
 */
export function useNextPages(
  scroller: RefObject<HTMLElement | null>,
  { houses: shown }: ShownHouses,
  filters: ListFilters,
): boolean {
  const store = useStore()
  const controller = useAtomValue(feedControllerCell)
  const houses = useAtomValue(feedHousesCell)
  const hasMore = useAtomValue(hasMoreHousesCell)
  const isLoadingMore = useAtomValue(isLoadingMoreCell)
  const feedReading = useAtomValue(feedReadingCell)
  const [reading, setReading] = useState({ filters, pages: 0, hasFailed: false })
  const { pages, hasFailed } = reading.filters === filters ? reading : { pages: 0, hasFailed: false }
  const searchedFor = useRef(filters.searchQuery)
  // The first page comes with a refresh, and saved houses are read by their ids.
  const hasNext = houses.length > 0 && hasMore && pages < mostInARow && !filters.savedOnly
  // After a failure it goes on when anything has come from the backend again.
  const mayGoOn = hasNext && (feedReading === 'done' || (feedReading === 'failed' && !hasFailed))

  const readWhenNear = useEffectEvent(async () => {
    const list = scroller.current
    if (!list || !mayGoOn || isLoadingMore) return
    // The cheapest house may stand on any page.
    const isNear = list.scrollHeight - list.scrollTop - list.clientHeight <= ahead
    if (!isNear && filters.sortKey === 'recent') return
    searchedFor.current = filters.searchQuery
    setReading({ filters, pages: pages + 1, hasFailed: false })
    const before = store.get(feedHousesCell)
    const isRead = await controller.loadMore()
    if (!isRead && store.get(feedHousesCell) === before) setReading({ filters, pages: pages + 1, hasFailed: true })
  })
  const readAgain = useEffectEvent(() => {
    if (pages > 0) setReading({ filters, pages: 0, hasFailed: false })
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these may have left the list too short
  useEffect(() => {
    const isTyping = searchedFor.current !== filters.searchQuery
    const timer = setTimeout(readWhenNear, isTyping ? typingPause : 0)
    return () => clearTimeout(timer)
  }, [shown, houses, mayGoOn, isLoadingMore, filters])

  useEffect(() => {
    const list = scroller.current
    const ended = new AbortController()
    const wishes = { passive: true, signal: ended.signal }
    list?.addEventListener('scroll', () => void readWhenNear(), wishes)
    for (const gesture of ['touchmove', 'wheel', 'keydown'] as const) list?.addEventListener(gesture, readAgain, wishes)
    return () => ended.abort()
  }, [scroller])

  return mayGoOn
}

import { atom } from 'jotai/vanilla'
import type { Row } from '../backend/row.ts'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { heldHousesControllerCell } from './HeldHousesController.ts'
import type { House } from './House.ts'
import { houseServiceCell } from './HouseService.ts'
import { mapHousesControllerCell } from './MapHousesController.ts'
import { ownListingsControllerCell } from './OwnListingsController.ts'

const changingCell = atom<ReadonlySet<string>>(new Set<string>())
/** The listings that are being changed just now. */
export const changingListingsCell = atom((get) => get(changingCell))

/** Runs one change of a listing at a time. What is asked for meanwhile is not done, and gives nothing. */
export async function whileChanging<T>(store: Store, id: string, step: () => Promise<T>): Promise<T | undefined> {
  if (store.get(changingCell).has(id)) return undefined
  store.set(changingCell, (ids) => new Set(ids).add(id))
  try {
    return await step()
  } finally {
    store.set(changingCell, (ids) => new Set([...ids].filter((changing) => changing !== id)))
  }
}

/**
 * Writes columns of a listing, also those that the phone believes to be so: its list may be old. The others may get
 * other places by it, so all are read again.
 */
export async function changeOwnListing(store: Store, id: string, columns: Row): Promise<House> {
  const stored = await store.get(houseServiceCell).writeColumns(id, columns)
  if (store.get(sessionEndCell).aborted) return stored
  store.get(heldHousesControllerCell).hold([stored])
  void store.get(mapHousesControllerCell).refresh({ force: true })
  await store.get(ownListingsControllerCell).refresh({ force: true })
  return stored
}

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

/** Runs one change of a listing at a time. A call during another change does nothing, and returns `undefined`. */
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
 * Writes columns of a listing, even if the phone has the same values already, since its list may be old. The change may
 * give or take the place of another listing, so all are read again.
 */
export async function changeOwnListing(store: Store, id: string, columns: Row): Promise<House> {
  const stored = await store.get(houseServiceCell).writeColumns(id, columns)
  if (store.get(sessionEndCell).aborted) return stored
  store.get(heldHousesControllerCell).hold([stored])
  void store.get(mapHousesControllerCell).refresh({ force: true })
  await store.get(ownListingsControllerCell).refresh({ force: true })
  return stored
}

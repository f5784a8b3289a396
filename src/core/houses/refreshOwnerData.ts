import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell } from '../backend/session.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { planControllerCell } from '../plans/PlanController.ts'
import { elapsedSince } from '../tools/elapsedSince.ts'
import { ownListingsControllerCell } from './OwnListingsController.ts'
import type { Refresh } from './refresh.ts'

/** Changes after each refresh of the owner's data. Watch it to read again what is shown beside the listings. */
export const ownerRefreshTickCell = atom(0)

const begunAtCell = atom(Number.NEGATIVE_INFINITY)
/** True if a refresh began less than half a minute ago. */
export const hasJustRefreshed = (store: Store): boolean => elapsedSince(store.get(begunAtCell)) < 30_000

/** Reads an owner's plan and listings again. Without `force` the listings are left out if they were just read. */
export async function refreshOwnerData(store: Store, { force = true }: Refresh = {}): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  store.set(begunAtCell, Date.now())
  const plans = store.get(planControllerCell)
  await Promise.all([
    plans.loadRenterPlansFromDB(),
    plans.refreshFromDB(user.id),
    store.get(ownListingsControllerCell).refresh({ force }),
  ])
  if (!store.get(sessionEndCell).aborted) store.set(ownerRefreshTickCell, (tick) => tick + 1)
}

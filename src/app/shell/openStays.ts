import type { Store } from '../../core/backend/session.ts'
import { authControllerCell } from '../../core/people/AuthController.ts'
import { layers } from '../navigation/layers.ts'
import { requestedTabCell } from './shellCells.ts'
import { staysTab } from './tabSets.ts'

/** Leads from any page to the tab with the stays that the user has asked for as a guest. */
export function openStays(store: Store): void {
  store.get(authControllerCell).setRole('client')
  store.set(requestedTabCell, staysTab)
  for (const { id } of layers.open().slice(1)) layers.close(id)
}

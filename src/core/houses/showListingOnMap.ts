import type { Store } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { changeOwnListing, whileChanging } from './changeOwnListing.ts'

export const mapNotAllowed = 'الخطة لا تسمح بالظهور على الخريطة'

/** Puts a listing on the map, or takes it off. Raises when the owner's plan doesn't allow it there. */
export async function showListingOnMap(store: Store, id: string, isShown: boolean): Promise<void> {
  await whileChanging(store, id, async () => {
    const stored = await changeOwnListing(store, id, { show_on_map: isShown })
    if (stored.showOnMap !== isShown) throw new AppError(mapNotAllowed)
  })
}

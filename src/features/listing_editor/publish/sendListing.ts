import type { Store } from '../../../core/backend/session.ts'
import { addHouse } from '../../../core/houses/addHouse.ts'
import type { House } from '../../../core/houses/House.ts'
import { currentUserCell } from '../../../core/people/AuthController.ts'
import { planStateCell } from '../../../core/plans/PlanController.ts'
import { freePlanIn } from '../../../core/plans/resolvePlanByName.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import type { ListingDraft } from '../draft/ListingDraft.ts'
import { listingOfDraft } from '../draft/listingOfDraft.ts'
import { photoLimit } from '../photos/photoLimit.ts'
import { uploadPhotos } from '../photos/uploadPhotos.ts'

export interface Sent {
  /** As the backend keeps it: off when another listing has taken the last place meanwhile. */
  readonly house: House
  readonly lostPhotos: number
}

interface Sending {
  readonly isPaid: boolean
  readonly keepUrl: (photoId: string, url: string) => void
  /** Called before the listing is sent: its answer may get lost. `isWhole` is false if a photo has failed. */
  readonly keepSent: (house: House, isWhole: boolean) => void
}

/** Puts a new listing online with its photos. Only the cover must arrive. */
export async function sendListing(store: Store, draft: ListingDraft, sending: Sending): Promise<Sent> {
  const { isPaid, keepUrl, keepSent } = sending
  const user = store.get(currentUserCell)
  const owner = store.get(planStateCell)
  const { coverPhoto } = draft
  if (!user || !coverPhoto) throw new Error('Nobody offers this listing')
  const plan = (isPaid && owner.currentPlan) || freePlanIn(owner.plans)
  const photos = draft.photos.slice(0, photoLimit(plan, draft.listingType, owner.freeMode))

  const upload = { listingId: draft.id, urls: draft.photoUrls, keep: keepUrl }
  const cover = await uploadPhotos(store, { ...upload, photos: [coverPhoto], failure: 'Cover upload failed: ' })
  if (!cover[coverPhoto.id]) throw new AppError('فشل رفع صورة الغلاف — يرجى المحاولة مرة أخرى')
  const others = await uploadPhotos(store, { ...upload, photos, failure: 'Additional image upload failed: ' })

  const photoUrls = { ...cover, ...others }
  const listing = listingOfDraft({ ...draft, photos, photoUrls }, { user, owner, isPaid })
  const lostPhotos = photos.filter(({ id }) => !others[id]).length
  keepSent(listing, !lostPhotos)
  const house = await addHouse(store, listing, draft.sent)
  return { house, lostPhotos }
}

import { atom } from 'jotai/vanilla'
import { readFamily } from '../backend/readFamily.ts'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { type HeldHousesController, heldHousesControllerCell, houseByIdCell } from '../houses/HeldHousesController.ts'
import { type AuthController, authControllerCell } from '../people/AuthController.ts'
import { publicProfileCell } from '../people/userByIdCell.ts'
import type { Review } from './Review.ts'
import { type Rating, ratingServiceCell, type SupabaseRatingService } from './SupabaseRatingService.ts'

/** The reviews of a house, the newest first. The house's page and its page of reviews show the same ones. */
export const houseReviewsCell = readFamily<readonly Review[]>('Error loading reviews: ', async (store, houseId) =>
  houseId ? store.get(ratingServiceCell).getHouseRatings(houseId) : [],
)

/** Writes the user's own reviews. */
export class ReviewController {
  constructor(
    private readonly store: Store,
    private readonly service: SupabaseRatingService,
    private readonly auth: AuthController,
    private readonly houses: HeldHousesController,
    private readonly ended: AbortSignal,
  ) {}

  /** Stores a rating, or raises. Then reads again what changes with it, without waiting for that. */
  async rate(houseId: string, userId: string, rating: Rating): Promise<void> {
    await this.service.upsertRating(houseId, userId, rating)
    void this.store.set(houseReviewsCell(houseId))
    void this.houses.refreshHouse(houseId)
    void this.followOwner(houseId)
  }

  /** The owner's trust score depends on the stars too, so it is read again. */
  private async followOwner(houseId: string): Promise<void> {
    await this.service.recalculateRenterRating(houseId)
    if (this.ended.aborted) return
    void this.auth.refreshAllUsers()
    const ownerId = this.store.get(houseByIdCell(houseId))?.ownerId
    if (ownerId) this.store.set(publicProfileCell(ownerId))
  }
}

export const reviewControllerCell = atom(
  (get) =>
    new ReviewController(
      get(storeCell),
      get(ratingServiceCell),
      get(authControllerCell),
      get(heldHousesControllerCell),
      get(sessionEndCell),
    ),
)

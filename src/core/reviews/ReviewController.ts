import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { houseByIdCell } from '../houses/HeldHousesController.ts'
import { type AuthController, authControllerCell } from '../people/AuthController.ts'
import { publicProfileCell } from '../people/userByIdCell.ts'
import { attempt } from '../tools/attempt.ts'
import type { Review } from './Review.ts'
import { type Rating, ratingServiceCell, type SupabaseRatingService } from './SupabaseRatingService.ts'

export interface HouseReviews {
  /** The newest first; none until they have been read. */
  readonly reviews: readonly Review[] | undefined
  /** The last reading brought nothing. */
  readonly isFailed: boolean
}

const stateCell = atomFamily((_houseId: string) => atom<HouseReviews>({ reviews: undefined, isFailed: false }))
/** What guests say about a house. Its page and its reviews page show the same. */
export const houseReviewsCell = atomFamily((houseId: string) => atom((get) => get(stateCell(houseId))))

/** Reads the reviews of houses and writes the user's own. */
export class ReviewController {
  private readonly readings = new Map<string, number>()

  constructor(
    private readonly store: Store,
    private readonly service: SupabaseRatingService,
    private readonly auth: AuthController,
    private readonly ended: AbortSignal,
  ) {}

  /** A failure keeps the reviews that are known. */
  async load(houseId: string): Promise<void> {
    const reading = (this.readings.get(houseId) ?? 0) + 1
    this.readings.set(houseId, reading)
    const reviews = houseId ? await attempt('Error loading reviews: ', () => this.service.getHouseRatings(houseId)) : []
    // A later reading knows better.
    if (this.ended.aborted || reading !== this.readings.get(houseId)) return
    this.store.set(stateCell(houseId), (known) => ({ reviews: reviews ?? known.reviews, isFailed: !reviews }))
  }

  /** Stores what the user gives a house, or raises. He does not wait for the lists that change with it. */
  async rate(houseId: string, userId: string, rating: Rating): Promise<void> {
    await this.service.upsertRating(houseId, userId, rating)
    void this.load(houseId)
    void this.followOwner(houseId)
  }

  /** The owner's reliability rests on his stars too. */
  private async followOwner(houseId: string): Promise<void> {
    await this.service.recalculateRenterRating(houseId)
    if (this.ended.aborted) return
    void this.auth.refreshAllUsers()
    const ownerId = this.store.get(houseByIdCell(houseId))?.ownerId
    if (ownerId) this.store.set(publicProfileCell(ownerId))
  }
}

export const reviewControllerCell = atom(
  (get) => new ReviewController(get(storeCell), get(ratingServiceCell), get(authControllerCell), get(sessionEndCell)),
)

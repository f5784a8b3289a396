import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import type { Row } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Review } from './Review.ts'

/** A guest's rating of a house. */
export interface Rating {
  readonly houseRating: number
  readonly comment: string
  /** Stars for the owner; 0 keeps an earlier rating. */
  readonly renterRating: number
}

/** Reads and writes reviews. */
export class SupabaseRatingService {
  constructor(private readonly client: BackendClient) {}

  /** The newest first. */
  async getHouseRatings(houseId: string): Promise<Review[]> {
    const rows = await readAllRows((from, to) =>
      this.client
        .from('house_ratings')
        .select('*')
        .eq('house_id', houseId)
        .order('created_at', { ascending: false, nullsFirst: false })
        .order('id')
        .range(from, to),
    )
    return rows.map(Review.fromJson)
  }

  /** Replaces the guest's earlier rating of this house. */
  async upsertRating(houseId: string, guestId: string, rating: Rating): Promise<void> {
    const { houseRating, comment, renterRating } = rating
    const row: Row = { house_id: houseId, guest_id: guestId, rating: houseRating, comment }
    if (renterRating > 0) row.renter_rating = renterRating
    const { error } = await this.client.from('house_ratings').upsert(row, { onConflict: 'house_id,guest_id' })
    if (!error) return
    log(`[SupabaseRatingService.upsertRating] Error: ${errorText(error)}`)
    throw error
  }

  /** Only for older backends: ours calculates the owner's rating again with each change of a review. */
  async recalculateRenterRating(houseId: string): Promise<void> {
    const { error } = await this.client.rpc('recalculate_renter_rating_by_house', { p_house_id: houseId })
    if (error) log(`[SupabaseRatingService.recalculateRenterRating] Error: ${errorText(error)}`)
  }
}

export const ratingServiceCell = atom((get) => new SupabaseRatingService(get(clientCell)))

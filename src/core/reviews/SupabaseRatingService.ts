import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import type { Row } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Review } from './Review.ts'

/** What a guest gives a house. */
export interface Rating {
  readonly houseRating: number
  readonly comment: string
  /** Stars for the owner; 0 keeps an earlier rating. */
  readonly renterRating: number
}

/** What guests say about houses. */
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

  /** Takes the place of what the guest gave this house before. */
  async upsertRating(houseId: string, guestId: string, rating: Rating): Promise<void> {
    const { houseRating, comment, renterRating } = rating
    const row: Row = { house_id: houseId, guest_id: guestId, rating: houseRating, comment }
    if (renterRating > 0) row.renter_rating = renterRating
    const { error } = await this.client.from('house_ratings').upsert(row, { onConflict: 'house_id,guest_id' })
    if (!error) return
    log(`[SupabaseRatingService.upsertRating] Error: ${errorText(error)}`)
    throw error
  }

  /** Counts anew what the guests of this house gave its owner. */
  async recalculateRenterRating(houseId: string): Promise<void> {
    const { error } = await this.client.rpc('recalculate_renter_rating_by_house', { p_house_id: houseId })
    if (error) log(`[SupabaseRatingService.recalculateRenterRating] Error: ${errorText(error)}`)
  }
}

export const ratingServiceCell = atom((get) => new SupabaseRatingService(get(clientCell)))

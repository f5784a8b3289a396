import { type Row, text, whole } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A guest's review of a house and its owner. Each user has at most one for a house. */
export interface Review {
  readonly id: string
  readonly houseId: string
  readonly clientId: string
  /** The author's name at the time of writing. */
  readonly clientName: string
  /** 1 to 5 stars; 0 when the row holds none. */
  readonly houseRating: number
  /** 0 when the guest has not rated the owner. */
  readonly renterRating: number
  readonly comment: string
  readonly createdAt: Date | null
}

export const Review = {
  fromJson(row: Row): Review {
    return {
      id: text(row.id),
      houseId: text(row.house_id),
      clientId: text(row.guest_id ?? row.user_id),
      clientName: text(row.user_name),
      houseRating: whole(row.rating ?? row.stars),
      renterRating: whole(row.renter_rating),
      comment: text(row.comment),
      createdAt: parseDateTimeValue(row.created_at),
    }
  },
}

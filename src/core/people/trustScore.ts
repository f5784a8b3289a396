import type { AppUser } from './AppUser.ts'

/** How much a fact counts, and how far the user has reached it. A share above 1 is only limited in the score. */
type Factor = readonly [weight: number, share: number]

/** Factors that do not apply are left out, and the others weigh more. */
function score(factors: readonly Factor[]): number | undefined {
  const weight = factors.reduce((sum, [weight]) => sum + weight, 0)
  if (!weight) return undefined
  const reached = factors.reduce((sum, [weight, share]) => sum + weight * share, 0)
  return Math.min(Math.max((reached / weight) * 100, 0), 100)
}

/** How reliable a user is as a guest, from 0 to 100; `undefined` for a user who has never been one. */
export function bookingHistoryScore(user: AppUser): number | undefined {
  const { bookingsCompleted, bookingsCancelled, bookingsNoshow, qrConfirmations, qrTotal } = user
  const bookings = bookingsCompleted + bookingsCancelled + bookingsNoshow
  // A stay that is still ahead is only counted in `qrTotal`.
  if (bookings === 0 && qrConfirmations === 0) return undefined
  const factors: Factor[] = []
  if (bookings > 0) {
    factors.push([55, bookingsCompleted / bookings])
    factors.push([8, 1 - bookingsCancelled / bookings])
    factors.push([12, 1 - bookingsNoshow / bookings])
  }
  if (qrTotal > 0) factors.push([25, qrConfirmations / qrTotal])
  return score(factors)
}

/** How reliable a user is as an owner, from 0 to 100; `undefined` for a user who has had neither guests nor ratings. */
export function ratingQrScore(user: AppUser): number | undefined {
  const { ownerRating, ownerRatingCount, renterBookingsCompleted: bookings, renterQrConfirmations: arrivals } = user
  const factors: Factor[] = []
  if (ownerRatingCount > 0) factors.push([50, ownerRating / 5])
  if (bookings > 0) factors.push([30, Math.min(bookings / 10, 1)])
  if (bookings > 0 || arrivals > 0) factors.push([20, Math.min(arrivals / (bookings || 5), 1)])
  return score(factors)
}

const hasHadGuests = (user: AppUser) => user.renterBookingsCompleted > 0 || user.renterQrConfirmations > 0

/**
 * The score that others see beside the name; `undefined` when there is nothing to judge the user by. For a user who has
 * been guest and owner it is the mean of both. Ratings of an owner who has had no guests don't change a guest's score.
 */
export function trustScore(user: AppUser): number | undefined {
  const asGuest = bookingHistoryScore(user)
  const asOwner = ratingQrScore(user)
  if (asGuest === undefined || asOwner === undefined) return asGuest ?? asOwner
  return hasHadGuests(user) ? (asGuest + asOwner) / 2 : asGuest
}

export type TrustLevel = 'high' | 'medium' | 'low'

export const trustLevel = (score: number): TrustLevel => (score >= 70 ? 'high' : score >= 40 ? 'medium' : 'low')

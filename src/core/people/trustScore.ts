import type { AppUser } from './AppUser.ts'

/** How much a fact counts, and how far the user has reached it. A share above 1 is only limited in the score. */
type Factor = readonly [weight: number, share: number]

/** Factors that do not apply are left out, and the others weigh more. */
function score(factors: readonly Factor[]): number {
  const weight = factors.reduce((sum, [weight]) => sum + weight, 0)
  if (!weight) return 0
  const reached = factors.reduce((sum, [weight, share]) => sum + weight * share, 0)
  return Math.min(Math.max((reached / weight) * 100, 0), 100)
}

/** How reliable a user is as a guest, from 0 to 100. */
export function bookingHistoryScore(user: AppUser): number {
  const { bookingsCompleted, bookingsCancelled, bookingsNoshow, qrConfirmations, qrTotal } = user
  const bookings = bookingsCompleted + bookingsCancelled + bookingsNoshow
  const factors: Factor[] = []
  if (bookings > 0) {
    factors.push([55, bookingsCompleted / bookings])
    factors.push([8, 1 - bookingsCancelled / bookings])
    factors.push([12, 1 - bookingsNoshow / bookings])
  }
  if (qrTotal > 0) factors.push([25, qrConfirmations / qrTotal])
  return score(factors)
}

/** How reliable a user is as an owner, from 0 to 100. */
export function ratingQrScore(user: AppUser): number {
  const { ownerRating, ownerRatingCount, renterBookingsCompleted: bookings, renterQrConfirmations: arrivals } = user
  const factors: Factor[] = []
  if (ownerRatingCount > 0) factors.push([50, ownerRating / 5])
  if (bookings > 0) factors.push([30, Math.min(bookings / 10, 1)])
  if (bookings > 0 || arrivals > 0) factors.push([20, Math.min(arrivals / (bookings || 5), 1)])
  return score(factors)
}

const isGuest = (user: AppUser) =>
  user.bookingsCompleted > 0 || user.bookingsCancelled > 0 || user.bookingsNoshow > 0 || user.qrConfirmations > 0
const isOwner = (user: AppUser) => user.renterBookingsCompleted > 0 || user.renterQrConfirmations > 0

/** The score that others see beside the name. For a user who has been guest and owner it is the mean of both. */
export function trustScore(user: AppUser): number {
  if (!isOwner(user)) return bookingHistoryScore(user)
  return isGuest(user) ? (bookingHistoryScore(user) + ratingQrScore(user)) / 2 : ratingQrScore(user)
}

/** True if there is anything to judge the user by. */
export const hasTrustData = (user: AppUser): boolean => isGuest(user) || isOwner(user) || user.ownerRatingCount > 0

export type TrustLevel = 'high' | 'medium' | 'low'

export const trustLevel = (score: number): TrustLevel => (score >= 70 ? 'high' : score >= 40 ? 'medium' : 'low')

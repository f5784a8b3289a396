import type { Review } from '../../../core/reviews/Review.ts'

/** The mean of the stars that the house was given; 0 without reviews. */
export function averageRating(reviews: readonly Review[]): number {
  return reviews.length ? reviews.reduce((sum, { houseRating }) => sum + houseRating, 0) / reviews.length : 0
}

/** How the stars of an average are drawn: 4.3 has four and a half, 3.5 has four. */
export function starsOf(average: number): ('full' | 'half' | 'empty')[] {
  const full = Math.round(average)
  return [0, 1, 2, 3, 4].map((star) => (star < full ? 'full' : average > star ? 'half' : 'empty'))
}

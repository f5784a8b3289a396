import StarIcon from '~icons/ic/round-star'
import look from '../../../app/theme/look.module.css'
import type { Review } from '../../../core/reviews/Review.ts'
import styles from './RatingDistribution.module.css'

/** How many gave five stars, how many four, and so on. The bars are drawn empty until the reviews are loaded. */
export function RatingDistribution({ reviews }: { reviews: readonly Review[] | undefined }) {
  return (
    <ul className={styles.lines}>
      {[5, 4, 3, 2, 1].map((stars) => {
        const count = reviews?.filter(({ houseRating }) => houseRating === stars).length ?? 0
        return (
          <li key={stars} className={styles.line}>
            <span aria-hidden>{stars}</span>
            <StarIcon className={styles.star} width={12} height={12} />
            <span className={styles.track}>
              <span className={styles.bar} style={{ width: `${(100 * count) / (reviews?.length || 1)}%` }} />
            </span>
            <span className={styles.count} aria-hidden>
              {reviews && count}
            </span>
            {reviews && <span className={look.spoken}>{`${stars}/5، عدد المراجعات: ${count}`}</span>}
          </li>
        )
      })}
    </ul>
  )
}

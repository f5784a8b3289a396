import CountIcon from '~icons/ic/round-bar-chart'
import HomeIcon from '~icons/ic/round-home'
import look from '../../../app/theme/look.module.css'
import type { Review } from '../../../core/reviews/Review.ts'
import { counted } from '../../../core/tools/counted.ts'
import { RatingDistribution } from './RatingDistribution.tsx'
import styles from './ReviewsOverview.module.css'
import { averageRating } from './ratingSummary.ts'
import { Stars } from './Stars.tsx'

/** A summary of all reviews of a house. */
export function ReviewsOverview({ reviews, label }: { reviews: readonly Review[]; label: string }) {
  const average = averageRating(reviews)
  return (
    <section className={`${look.card} ${styles.card}`}>
      <div className={styles.average}>
        <span className={styles.circle}>{average.toFixed(1)}</span>
        <Stars value={Math.round(average)} size={16} />
        <p className={styles.fact}>
          <HomeIcon width={14} height={14} />
          {label}
        </p>
        <p className={styles.fact}>
          <CountIcon width={14} height={14} />
          {counted(reviews.length, 'مراجعة')}
        </p>
      </div>
      <RatingDistribution reviews={reviews} />
    </section>
  )
}

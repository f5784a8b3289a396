import RetryIcon from '~icons/ic/round-refresh'
import look from '../../../app/theme/look.module.css'
import styles from './ReviewsNotRead.module.css'

/** Stands for reviews that could not be read. */
export const ReviewsNotRead = ({ onRetry }: { onRetry: () => void }) => (
  <div className={styles.notice} role="alert">
    تعذّر تحميل التقييمات — تحقق من اتصالك بالإنترنت
    <button type="button" className={look.textButton} onClick={onRetry}>
      <RetryIcon width={18} height={18} />
      إعادة المحاولة
    </button>
  </div>
)

import RetryIcon from '~icons/ic/round-refresh'
import look from '../../app/theme/look.module.css'
import { useReturningNetwork } from '../../app/useReturningNetwork.ts'
import styles from './SectionNotRead.module.css'

/** Stands in a section whose contents could not be read. */
export function SectionNotRead({ contents, onRetry }: { contents: string; onRetry: () => void }) {
  useReturningNetwork(onRetry)
  return (
    <div className={styles.notice} role="alert">
      تعذّر تحميل {contents} — تحقق من اتصالك بالإنترنت
      <button type="button" className={look.textButton} onClick={onRetry}>
        <RetryIcon width={18} height={18} />
        إعادة المحاولة
      </button>
    </div>
  )
}

import RetryIcon from '~icons/ic/round-refresh'
import look from '../theme/look.module.css'
import { useReturningNetwork } from '../useReturningNetwork.ts'
import styles from './SectionNotRead.module.css'

interface SectionNotReadProps {
  /** The name of the missing part, as in "تعذّر تحميل التقييمات". */
  contents?: string
  /** The whole sentence, where the usual one doesn't fit. */
  text?: string
  onRetry: () => void
}

/** Shown in place of something that could not be read. It tries again on a tap, and when the network returns. */
export function SectionNotRead({ contents, text, onRetry }: SectionNotReadProps) {
  useReturningNetwork(onRetry)
  return (
    <div className={styles.notice} role="alert">
      {text ?? `تعذّر تحميل ${contents} — تحقق من اتصالك بالإنترنت`}
      <button type="button" className={look.textButton} onClick={onRetry}>
        <RetryIcon width={18} height={18} />
        إعادة المحاولة
      </button>
    </div>
  )
}

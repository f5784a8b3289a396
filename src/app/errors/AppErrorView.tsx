import ErrorIcon from '~icons/ic/round-error-outline'
import RetryIcon from '~icons/ic/round-refresh'
import styles from './AppErrorView.module.css'

/** Uses no theme, page or state of the app, since any of these may be broken. */
export function AppErrorView({ message, onRetry }: { message: string; onRetry: () => void }) {
  return (
    <div className={styles.view} dir="ltr" lang="en" role="alert">
      <ErrorIcon width={64} height={64} color="#FF5252" />
      <h1 className={styles.title}>Something went wrong</h1>
      <p className={styles.message} dir="auto">
        {message}
      </p>
      <button type="button" className={styles.retry} onClick={onRetry}>
        <RetryIcon width={20} height={20} />
        Retry
      </button>
    </div>
  )
}

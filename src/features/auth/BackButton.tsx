import BackIcon from '~icons/ic/round-arrow-forward-ios'
import { goBack } from '../../app/navigation/goBack.ts'
import styles from './BackButton.module.css'

/** Leads back from a page that has no bar. */
export const BackButton = ({ color = 'var(--primary)' }: { color?: string }) => (
  <button type="button" className={styles.back} style={{ color }} aria-label="رجوع" onClick={goBack}>
    <BackIcon width={16} height={16} />
  </button>
)

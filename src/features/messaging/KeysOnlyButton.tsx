import type { Icon } from '../../app/Icon.ts'
import styles from './KeysOnlyButton.module.css'

interface KeysOnlyButtonProps {
  label: string
  icon: Icon
  onTap: () => void
}

/** A button for keyboard users, in place of a long press or a swipe. It is only visible while it has the focus. */
export const KeysOnlyButton = ({ label, icon: Icon, onTap }: KeysOnlyButtonProps) => (
  <button type="button" className={styles.button} aria-label={label} onClick={onTap}>
    <Icon width={20} height={20} />
  </button>
)

import type { Icon } from '../../Icon.ts'
import styles from './buttons.module.css'

interface RoundIconButtonProps {
  icon: Icon
  /** Read out by screen readers. */
  label: string
  onTap: () => void
}

/** A button that takes a number one step up or down. */
export const RoundIconButton = ({ icon: Icon, label, onTap }: RoundIconButtonProps) => (
  <button type="button" className={styles.round} aria-label={label} onClick={onTap}>
    <Icon width={18} height={18} />
  </button>
)

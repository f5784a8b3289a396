import type { Icon } from '../../Icon.ts'
import styles from './buttons.module.css'

interface RoundIconButtonProps {
  icon: Icon
  /** What a screen reader says. */
  label: string
  onTap: () => void
}

/** Takes a number one step up or down. */
export const RoundIconButton = ({ icon: Icon, label, onTap }: RoundIconButtonProps) => (
  <button type="button" className={styles.round} aria-label={label} onClick={onTap}>
    <Icon width={18} height={18} />
  </button>
)

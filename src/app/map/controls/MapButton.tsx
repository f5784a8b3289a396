import type { Icon } from '../../Icon.ts'
import { ProgressRing } from '../../widgets/ProgressRing.tsx'
import styles from './controls.module.css'

interface MapButtonProps {
  icon: Icon
  /** Read out by screen readers. */
  label: string
  isOn?: boolean
  /** Shows a turning ring in place of the icon, and ignores taps. */
  isBusy?: boolean
  onTap: () => void
}

/** A round button that floats over a map. */
export const MapButton = ({ icon: Icon, label, isOn, isBusy = false, onTap }: MapButtonProps) => (
  <button
    type="button"
    className={styles.button}
    aria-label={label}
    aria-pressed={isOn}
    aria-busy={isBusy}
    onClick={() => !isBusy && onTap()}
  >
    {isBusy ? <ProgressRing size={20} /> : <Icon width={24} height={24} />}
  </button>
)

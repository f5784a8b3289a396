import type { Icon } from '../../Icon.ts'
import { ProgressRing } from '../ProgressRing.tsx'
import styles from './buttons.module.css'

interface DangerOutlineButtonProps {
  label: string
  icon: Icon
  /** Shows a turning ring in place of the icon, and ignores taps. */
  isLoading?: boolean
  onTap?: () => void
}

/** A button that refuses, removes or reports something. */
export function DangerOutlineButton({ label, icon: Icon, isLoading = false, onTap }: DangerOutlineButtonProps) {
  return (
    <button
      type="button"
      className={styles.danger}
      disabled={isLoading || !onTap}
      aria-busy={isLoading}
      onClick={onTap}
    >
      {isLoading ? <ProgressRing size={20} /> : <Icon width={20} height={20} />}
      {label}
    </button>
  )
}

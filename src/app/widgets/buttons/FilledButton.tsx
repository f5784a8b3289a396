import type { Icon } from '../../Icon.ts'
import { ProgressRing } from '../ProgressRing.tsx'
import styles from './buttons.module.css'

export interface FilledButtonProps {
  label: string
  icon: Icon
  color?: string
  /** Shows a turning ring in place of the label, and ignores taps. */
  isLoading?: boolean
  /** Shown beside the ring. */
  loadingLabel?: string
  /** Submits the form around the button. */
  sends?: boolean
  /** Without it the button is disabled, unless it submits a form. */
  onTap?: () => void
}

/** The common part of `PrimaryActionButton` and `ActionButton`. */
export function FilledButton(
  props: FilledButtonProps & { className?: string; ring: { size: number; stroke: number } },
) {
  const { label, icon: Icon, color = 'var(--primary)', isLoading = false, sends = false, onTap } = props
  const { className, ring, loadingLabel } = props
  return (
    <button
      type={sends ? 'submit' : 'button'}
      className={`${styles.filled} ${className}`}
      style={{ '--accent': color }}
      disabled={isLoading || !(sends || onTap)}
      aria-busy={isLoading}
      onClick={onTap}
    >
      <span className={styles.content}>
        <Icon width={18} height={18} />
        {label}
      </span>
      {isLoading && (
        <span className={styles.loading}>
          <ProgressRing {...ring} />
          {loadingLabel}
        </span>
      )}
    </button>
  )
}

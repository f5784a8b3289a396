import type { Icon } from '../../Icon.ts'
import styles from './GlowActionChip.module.css'

interface GlowActionChipProps {
  label: string
  icon: Icon
  color: string
  isOutlined?: boolean
  onTap: () => void
}

/** A small button for a decision, which glows under the finger. */
export function GlowActionChip({ label, icon: Icon, color, isOutlined = false, onTap }: GlowActionChipProps) {
  return (
    <button
      type="button"
      className={styles.chip}
      data-outlined={isOutlined}
      style={{ '--accent': color }}
      onClick={onTap}
    >
      <Icon width={14} height={14} />
      {label}
    </button>
  )
}

import type { Icon } from '../../Icon.ts'
import press from '../../theme/press.module.css'
import styles from './OwnerQuickActionTile.module.css'

interface OwnerQuickActionTileProps {
  icon: Icon
  label: string
  color: string
  onTap: () => void
}

/** A tile for something that owners do often, with an outline that pulses. */
export function OwnerQuickActionTile({ icon: Icon, label, color, onTap }: OwnerQuickActionTileProps) {
  return (
    <button
      type="button"
      className={`${styles.tile} ${press.pressable}`}
      style={{ '--accent': color, '--pressed': 0.92 }}
      onClick={onTap}
    >
      <span className={styles.icon}>
        <Icon width={22} height={22} />
      </span>
      <span className={styles.label}>{label}</span>
    </button>
  )
}

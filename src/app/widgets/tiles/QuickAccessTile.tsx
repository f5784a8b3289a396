import type { Icon } from '../../Icon.ts'
import look from '../../theme/look.module.css'
import press from '../../theme/press.module.css'
import styles from './QuickAccessTile.module.css'

interface QuickAccessTileProps {
  icon: Icon
  label: string
  color: string
  /** How many new things there are. */
  count?: number
  onTap: () => void
}

/** A way from the account menu to another page. */
export function QuickAccessTile({ icon: Icon, label, color, count = 0, onTap }: QuickAccessTileProps) {
  return (
    <button
      type="button"
      className={`${styles.tile} ${press.pressable}`}
      style={{ '--accent': color, '--pressed': 0.93 }}
      onClick={onTap}
    >
      <span className={styles.icon}>
        <Icon width={26} height={26} />
        {count > 0 && (
          <span className={styles.count} dir="ltr">
            {count < 100 ? count : '99+'}
            <span className={look.spoken}> جديد</span>
          </span>
        )}
      </span>
      {label}
    </button>
  )
}

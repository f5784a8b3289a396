import type { Icon } from '../../Icon.ts'
import styles from './MenuTile.module.css'

interface MenuTileProps {
  icon: Icon
  title: string
  subtitle?: string
  accentColor: string
  onTap: () => void
}

/** A row of the account menu. */
export function MenuTile({ icon: Icon, title, subtitle, accentColor, onTap }: MenuTileProps) {
  return (
    <button type="button" className={styles.tile} style={{ '--accent': accentColor }} onClick={onTap}>
      <span className={styles.icon}>
        <Icon width={22} height={22} />
      </span>
      <span className={styles.words}>
        <span className={styles.title}>{title}</span>
        {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
      </span>
    </button>
  )
}

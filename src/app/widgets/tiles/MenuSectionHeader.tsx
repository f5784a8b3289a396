import type { Icon } from '../../Icon.ts'
import styles from './MenuSectionHeader.module.css'

interface MenuSectionHeaderProps {
  icon: Icon
  title: string
  color: string
}

/** Heads a group of rows in the account menu. */
export function MenuSectionHeader({ icon: Icon, title, color }: MenuSectionHeaderProps) {
  return (
    <h2 className={styles.header} style={{ '--accent': color }}>
      <span className={styles.icon}>
        <Icon width={16} height={16} />
      </span>
      {title}
    </h2>
  )
}

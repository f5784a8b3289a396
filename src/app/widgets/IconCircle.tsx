import type { Icon } from '../Icon.ts'
import styles from './IconCircle.module.css'

/** The icon on top of a dialog or page that is about one thing. */
export function IconCircle({ icon: Icon, color }: { icon: Icon; color: string }) {
  return (
    <span className={styles.circle} style={{ '--accent': color }}>
      <Icon width={36} height={36} />
    </span>
  )
}

import type { Icon } from '../../Icon.ts'
import { UserText } from '../UserText.tsx'
import styles from './dialogs.module.css'

interface DialogTitleProps {
  icon: Icon
  color: string
  title: string
  subtitle?: string
  /** The user's short number. */
  displayId?: string
}

/** The title of an admin's dialog: what it decides, and about which user. */
export const DialogTitle = ({ icon: TitleIcon, color, title, subtitle, displayId }: DialogTitleProps) => (
  <header className={styles.header} style={{ '--accent': color }}>
    <span className={styles.icon}>
      <TitleIcon width={24} height={24} />
    </span>
    <div className={styles.words}>
      <h2 className={styles.title}>{title}</h2>
      {subtitle && <UserText as="p" className={styles.subtitle} text={subtitle} />}
    </div>
    {displayId && <bdi className={styles.displayId}>{displayId}</bdi>}
  </header>
)

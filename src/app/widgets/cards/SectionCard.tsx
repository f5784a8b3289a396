import type { ReactNode } from 'react'
import type { Icon } from '../../Icon.ts'
import look from '../../theme/look.module.css'
import styles from './cards.module.css'

interface SectionCardProps {
  title?: string
  icon?: Icon
  color?: string
  children: ReactNode
  /** The padding as in CSS, in place of 16 px on every side. */
  contentPadding?: string
}

/** A section of a page. */
export function SectionCard({
  title,
  icon: Icon,
  color = 'var(--primary)',
  children,
  contentPadding,
}: SectionCardProps) {
  const style = { '--accent': color, padding: contentPadding }
  return (
    <section className={`${look.card} ${styles.section}`} style={style}>
      {title !== undefined && (
        <h2 className={styles.title}>
          {Icon && <Icon width={18} height={18} />}
          {title}
        </h2>
      )}
      {children}
    </section>
  )
}

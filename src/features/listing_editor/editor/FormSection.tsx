import type { ReactNode } from 'react'
import type { Icon } from '../../../app/Icon.ts'
import look from '../../../app/theme/look.module.css'
import styles from './FormSection.module.css'

interface FormSectionProps {
  color: string
  title?: string
  icon?: Icon
  /** A count at the end of the heading. */
  tag?: string
  children: ReactNode
}

/** Fields of the editor that belong together. */
export const FormSection = ({ color, title, icon: SectionIcon, tag, children }: FormSectionProps) => (
  <section className={styles.section} style={{ '--accent': color }}>
    {title && (
      <header className={styles.header}>
        {SectionIcon && (
          <span className={look.iconBox}>
            <SectionIcon width={18} height={18} />
          </span>
        )}
        <h2>{title}</h2>
        {tag && (
          <bdi className={styles.tag} dir="ltr">
            {tag}
          </bdi>
        )}
      </header>
    )}
    {children}
  </section>
)

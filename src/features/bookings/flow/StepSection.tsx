import type { ReactNode } from 'react'
import type { Icon } from '../../../app/Icon.ts'
import look from '../../../app/theme/look.module.css'
import styles from './StepSection.module.css'

interface StepSectionProps {
  title: string
  icon: Icon
  color: string
  children: ReactNode
}

/** Fields that belong together, under their own colour. */
export const StepSection = ({ title, icon: Icon, color, children }: StepSectionProps) => (
  <section className={styles.section}>
    <h2 className={`${look.inked} ${styles.title}`} style={{ '--accent': color }}>
      <span className={look.iconBox}>
        <Icon width={16} height={16} />
      </span>
      {title}
    </h2>
    {children}
  </section>
)

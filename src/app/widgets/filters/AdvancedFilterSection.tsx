import type { ReactNode } from 'react'
import type { Icon } from '../../Icon.ts'
import styles from './AdvancedFilterSection.module.css'

interface AdvancedFilterSectionProps {
  title: string
  color: string
  icon: Icon
  children: ReactNode
}

/** A section of the filter sheet. Its colour is the accent colour within it. */
export function AdvancedFilterSection({ title, color, icon: Icon, children }: AdvancedFilterSectionProps) {
  return (
    <section style={{ '--accent': color }}>
      <h3 className={styles.title}>
        <Icon width={14} height={14} />
        {title}
      </h3>
      {children}
    </section>
  )
}

import type { ReactNode } from 'react'
import type { Icon } from '../../app/Icon.ts'
import { GradientText } from '../../app/theme/GradientText.tsx'
import look from '../../app/theme/look.module.css'
import styles from './AccentSection.module.css'

interface AccentSectionProps {
  icon: Icon
  title: string
  color: string
  children: ReactNode
}

/** A card with a stripe of its colour along its upper edge. */
export function AccentSection({ icon: Icon, title, color, children }: AccentSectionProps) {
  return (
    <section className={styles.section} style={{ '--accent': color }}>
      <h2 className={styles.header}>
        <span className={look.iconBox}>
          <Icon width={16} height={16} />
        </span>
        <GradientText from={`color-mix(in srgb, ${color} 40%, var(--text-primary))`} to={color}>
          {title}
        </GradientText>
      </h2>
      <div className={styles.body}>{children}</div>
    </section>
  )
}

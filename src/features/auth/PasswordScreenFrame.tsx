import type { CSSProperties, ReactNode } from 'react'
import { FloatingOrbsPainter } from '../../app/decorations/FloatingOrbsPainter.tsx'
import type { Icon } from '../../app/Icon.ts'
import styles from './PasswordScreenFrame.module.css'

interface PasswordScreenFrameProps {
  icon: Icon
  accentColor?: string
  title: string
  /** A title that reports something does not move. */
  isTitleStill?: boolean
  subtitle: string
  /** Says which step this is. */
  chip?: string
  chipIcon?: Icon
  chipColor?: string
  /** Above everything, such as a button that leads back. */
  top?: ReactNode
  children: ReactNode
  footer?: ReactNode
}

/** What the pages about a password have in common: a sign of what they are for, and a card with the form. */
export function PasswordScreenFrame(props: PasswordScreenFrameProps) {
  const { icon: Icon, accentColor = 'var(--primary)', title, isTitleStill = false } = props
  const { chip, chipIcon: ChipIcon, chipColor = 'var(--primary)' } = props
  return (
    <div className={styles.screen} dir="rtl" style={{ '--accent': accentColor } as CSSProperties}>
      <FloatingOrbsPainter cycle="8s" />
      <main className={styles.content}>
        {props.top}
        <span className={styles.badge}>
          <Icon width={36} height={36} />
        </span>
        {isTitleStill ? (
          <h1 className={styles.stillTitle}>{title}</h1>
        ) : (
          <h1 className={styles.title}>
            <span>{title}</span>
            <span aria-hidden>{title}</span>
          </h1>
        )}
        <p className={styles.subtitle}>{props.subtitle}</p>
        {chip && (
          <p className={styles.chip} style={{ color: chipColor }}>
            {ChipIcon && <ChipIcon width={12} height={12} />}
            {chip}
          </p>
        )}
        <section className={styles.card}>{props.children}</section>
        {props.footer}
      </main>
    </div>
  )
}

import type { ReactNode } from 'react'
import styles from './gradients.module.css'

interface GradientTextProps {
  /** The colour on the left. */
  from?: string
  /** The colour on the right. */
  to?: string
  children: ReactNode
}

/** A text in two colours that run into each other. */
export function GradientText({ from = 'var(--primary)', to = 'var(--secondary)', children }: GradientTextProps) {
  return (
    <span className={styles.text} style={{ '--from': from, '--to': to }}>
      {children}
    </span>
  )
}

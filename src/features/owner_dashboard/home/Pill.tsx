import type { ReactNode } from 'react'
import styles from './Pill.module.css'

interface PillProps {
  color: string
  /** Its outline breathes. */
  isLive?: boolean
  children: ReactNode
}

/** How something stands, in a word. */
export const Pill = ({ color, isLive = false, children }: PillProps) => (
  <span className={styles.pill} data-live={isLive} style={{ '--accent': color }}>
    {children}
  </span>
)

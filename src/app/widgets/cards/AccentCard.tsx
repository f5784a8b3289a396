import type { ReactNode } from 'react'
import styles from './cards.module.css'

/** A card whose border and contents take one colour, which is the accent within it. */
export const AccentCard = ({ color, children }: { color: string; children: ReactNode }) => (
  <section className={styles.accent} style={{ '--accent': color }}>
    {children}
  </section>
)

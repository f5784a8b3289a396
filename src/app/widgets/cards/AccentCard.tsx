import type { ReactNode } from 'react'
import styles from './cards.module.css'

/** A card in one colour, which is also the accent colour within it. */
export const AccentCard = ({ color, children }: { color: string; children: ReactNode }) => (
  <section className={styles.accent} style={{ '--accent': color }}>
    {children}
  </section>
)

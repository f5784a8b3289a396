import type { ReactNode } from 'react'
import styles from './SectionTitle.module.css'

/** Heads a part of the owner's home; what counts it stands at the end of the line. */
export const SectionTitle = ({ title, children }: { title: string; children?: ReactNode }) => (
  <h2 className={styles.title}>
    {title}
    <span className={styles.line} />
    {children}
  </h2>
)

import type { ReactNode } from 'react'
import look from '../../theme/look.module.css'
import styles from './cards.module.css'

/** The body of a dialog. */
export const DialogCard = ({ children }: { children: ReactNode }) => (
  <div className={`${look.card} ${styles.dialog}`}>{children}</div>
)

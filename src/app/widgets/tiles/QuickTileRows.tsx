import type { ReactNode } from 'react'
import styles from './QuickTileRows.module.css'

/** Tiles in so many columns of equal width. Those of a last row that is not full are no wider. */
export function QuickTileRows({ columns, children }: { columns: number; children: ReactNode }) {
  return (
    <div className={styles.rows} style={{ '--columns': columns }}>
      {children}
    </div>
  )
}

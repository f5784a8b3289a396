import type { ReactNode } from 'react'
import styles from './QuickTileRows.module.css'

/** Tiles in columns of equal width. Those of a last row that is not full are no wider. */
export function QuickTileRows({ columns, children }: { columns: number; children: ReactNode }) {
  return (
    <div className={styles.rows} style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
      {children}
    </div>
  )
}

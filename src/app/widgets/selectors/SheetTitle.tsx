import type { ReactNode } from 'react'
import PlaceIcon from '~icons/ic/round-location-on'
import look from '../../theme/look.module.css'
import styles from './SheetTitle.module.css'

/** The heading of a sheet of places; `end` stands at the far end of the row. */
export function SheetTitle({ children, end }: { children: string; end?: ReactNode }) {
  return (
    <div className={styles.header}>
      <span className={look.iconBox}>
        <PlaceIcon width={18} height={18} />
      </span>
      <h2 className={styles.title}>{children}</h2>
      {end}
    </div>
  )
}

import type { ReactNode } from 'react'
import styles from './WidgetGallery.module.css'

/** One widget in one state, or a few that belong together. */
export function Example({ name, children }: { name: string; children: ReactNode }) {
  return (
    <figure className={styles.example}>
      <figcaption className={styles.caption} dir="ltr">
        {name}
      </figcaption>
      {children}
    </figure>
  )
}

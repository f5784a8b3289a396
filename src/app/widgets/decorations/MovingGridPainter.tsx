import styles from './Decoration.module.css'
import { Glow } from './Glow.tsx'

/** A grid that moves on by one cell in each cycle, behind a page. The cycle is a time as CSS writes it. */
export function MovingGridPainter({ cycle }: { cycle: string }) {
  return (
    <div className={styles.fill} style={{ '--cycle': cycle }} aria-hidden>
      <div className={styles.movingGrid} />
      <Glow color="var(--violet)" strength={[6, 2]} radius="50%" left="50%" top="15%" />
      <Glow color="var(--secondary)" strength={[4, 1]} radius="40%" left="50%" top="85%" />
    </div>
  )
}

import styles from './Decoration.module.css'
import { Glow } from './Glow.tsx'

/** A faint grid with three lights, behind a page. */
export function GridGlowPainter() {
  return (
    <div className={`${styles.fill} ${styles.gridGlow}`} aria-hidden>
      <Glow color="var(--primary)" strength={[4, 1.5]} radius="120px" left="15%" top="30%" />
      <Glow color="var(--secondary)" strength={[4, 1.5]} radius="100px" left="85%" top="60%" />
      <Glow color="var(--violet)" strength={[4, 1.5]} radius="130px" left="50%" top="80%" />
    </div>
  )
}

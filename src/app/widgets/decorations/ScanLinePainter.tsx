import styles from './Decoration.module.css'

/** A light that sweeps down over fine lines, behind a chart. The cycle is a time as CSS writes it. */
export function ScanLinePainter({ color, cycle }: { color: string; cycle: string }) {
  return (
    <div className={`${styles.fill} ${styles.hairlines}`} style={{ '--accent': color, '--cycle': cycle }} aria-hidden>
      <div className={styles.sweep} />
    </div>
  )
}

import styles from './Decoration.module.css'

/** Darkens the picture of the camera around a clear window of 260 by 260. */
export const ScannerOverlayPainter = () => (
  <div className={styles.fill} aria-hidden>
    <div className={styles.window} />
  </div>
)

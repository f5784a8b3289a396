import styles from './SweepingLine.module.css'

/** A light that runs across the top of a card, in its colour. */
export const SweepingLine = () => <span className={styles.line} aria-hidden />

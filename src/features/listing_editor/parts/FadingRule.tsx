import styles from './FadingRule.module.css'

/** Runs out below a heading, from one colour through another. */
export const FadingRule = ({ from, to }: { from: string; to: string }) => (
  <div className={styles.rule} style={{ '--from': from, '--to': to }} />
)

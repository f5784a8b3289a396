import styles from './ProgressRing.module.css'

interface ProgressRingProps {
  size?: number
  stroke?: number
  color?: string
}

/** A turning ring, shown while the user has to wait. */
export function ProgressRing({ size = 24, stroke = 2, color = 'currentColor' }: ProgressRingProps) {
  return (
    <span
      className={styles.ring}
      role="progressbar"
      aria-label="جاري التحميل"
      style={{ width: size, height: size, borderWidth: stroke, color }}
    />
  )
}

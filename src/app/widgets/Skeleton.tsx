import styles from './Skeleton.module.css'

interface SkeletonProps {
  width?: number | string
  height: number | string
  radius?: number
}

/** Holds the place of something that is on its way, in its shape. */
export const Skeleton = ({ width = '100%', height, radius = 12 }: SkeletonProps) => (
  <span className={styles.skeleton} style={{ width, height, borderRadius: radius }} aria-hidden />
)

import styles from './Skeleton.module.css'

interface SkeletonProps {
  width?: number | string
  height: number | string
  radius?: number
}

/** A placeholder in the shape of something that is still loading. */
export const Skeleton = ({ width = '100%', height, radius = 12 }: SkeletonProps) => (
  <span className={styles.skeleton} style={{ width, height, borderRadius: radius }} aria-hidden />
)

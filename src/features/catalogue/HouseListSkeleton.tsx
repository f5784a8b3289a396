import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import { Skeleton } from '../../app/widgets/Skeleton.tsx'
import styles from './HouseListSkeleton.module.css'

/** Cards in outline, until the first houses are there. */
export function HouseListSkeleton() {
  return (
    <div className={styles.skeleton}>
      <p className={styles.notice}>
        <ProgressRing size={28} stroke={2.5} color="var(--primary)" />
        جارِ التحميل...
      </p>
      {['first', 'second', 'third', 'fourth', 'fifth', 'sixth'].map((card) => (
        <div key={card} className={styles.card}>
          <Skeleton height={158} radius={0} />
          <div className={styles.body}>
            <Skeleton width="62%" height={16} radius={6} />
            <Skeleton width="28%" height={12} radius={6} />
            <Skeleton width="78%" height={22} radius={6} />
          </div>
        </div>
      ))}
    </div>
  )
}

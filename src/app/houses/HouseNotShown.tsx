import GoneIcon from '~icons/ic/round-home-work'
import { SectionNotRead } from '../widgets/SectionNotRead.tsx'
import { Skeleton } from '../widgets/Skeleton.tsx'
import styles from './HouseNotShown.module.css'
import type { HouseReading } from './useHouseReading.ts'

interface HouseNotShownProps {
  reading: HouseReading
  onRetry: () => void
}

/** Shown below the photos of a house that is still being read, could not be read, or is gone. */
export function HouseNotShown({ reading, onRetry }: HouseNotShownProps) {
  if (reading === 'gone') {
    return (
      <p className={styles.notice}>
        <GoneIcon width={48} height={48} />
        هذا الإعلان لم يعد متاحاً
      </p>
    )
  }
  if (reading === 'failed') return <SectionNotRead contents="الإعلان" onRetry={onRetry} />
  return (
    <div className={styles.coming}>
      <Skeleton width="70%" height={28} />
      <Skeleton width="45%" height={16} />
      <Skeleton height={72} />
      <Skeleton height={140} />
      <Skeleton height={200} />
    </div>
  )
}

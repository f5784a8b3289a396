import BrokenImageIcon from '~icons/ic/round-broken-image'
import PinchIcon from '~icons/ic/round-pinch'
import SwipeIcon from '~icons/ic/round-swipe'
import { GradientIcon } from '../../../app/theme/GradientIcon.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import styles from './PhotoNotices.module.css'

export const PhotoLoading = () => (
  <div className={styles.loading}>
    <span className={styles.glow}>
      <ProgressRing size={48} stroke={3} color="var(--primary)" />
    </span>
    جارِ التحميل…
  </div>
)

export const PhotoFailed = () => (
  <div className={styles.failed}>
    <span className={styles.glow}>
      <GradientIcon icon={BrokenImageIcon} size={80} from="var(--error)" to="var(--violet)" />
    </span>
    <p className={styles.message}>فشل تحميل الصورة</p>
    <p className={styles.hints}>
      <PinchIcon width={16} height={16} />
      قرّص للتكبير
      <span className={styles.between} />
      <SwipeIcon width={16} height={16} />
      اسحب للتصفح
    </p>
  </div>
)

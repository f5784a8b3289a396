import BrokenImageIcon from '~icons/ic/round-broken-image'
import CloseIcon from '~icons/ic/round-close'
import { useClose } from '../../app/navigation/layerContext.ts'
import look from '../../app/theme/look.module.css'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import { ZoomablePicture } from '../../app/widgets/pictures/ZoomablePicture.tsx'
import styles from './ImageViewerScreen.module.css'

/** A picture of a conversation, as large as the screen. A tap closes it, and so does a quick pull down. */
export function ImageViewerScreen({ imageUrl }: { imageUrl: string }) {
  const close = useClose()
  return (
    <div className={styles.viewer} dir="rtl">
      <h1 className={look.spoken}>الصورة</h1>
      <ZoomablePicture
        address={imageUrl}
        label="الصورة"
        loading={<ProgressRing size={36} stroke={2} color="var(--primary)" />}
        failed={
          <p className={styles.failed}>
            <BrokenImageIcon width={48} height={48} />
            فشل تحميل الصورة
          </p>
        }
        onTap={close}
        onFlingDown={close}
      />
      <header className={styles.bar}>
        <button type="button" className={styles.close} aria-label="إغلاق" onClick={() => close()}>
          <CloseIcon width={24} height={24} />
        </button>
      </header>
    </div>
  )
}

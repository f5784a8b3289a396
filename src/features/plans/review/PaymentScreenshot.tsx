import { useState } from 'react'
import CloseIcon from '~icons/ic/round-close'
import ScreenshotIcon from '~icons/ic/round-screenshot'
import ZoomIcon from '~icons/ic/round-zoom-in'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import look from '../../../app/theme/look.module.css'
import { DialogCard } from '../../../app/widgets/cards/DialogCard.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { ZoomablePicture } from '../../../app/widgets/pictures/ZoomablePicture.tsx'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import styles from './PaymentScreenshot.module.css'

/** The proof of a transfer. A tap shows it large. */
export function PaymentScreenshot({ address }: { address: string }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  return (
    <button type="button" className={styles.panel} onClick={() => openViewer(address)}>
      <span className={styles.heading}>
        <ScreenshotIcon width={16} height={16} />
        لقطة شاشة الدفع
        <ZoomIcon width={18} height={18} />
      </span>
      <span className={styles.picture}>
        {state === 'loading' && <ProgressRing size={20} />}
        {state === 'failed' ? (
          'فشل تحميل الصورة'
        ) : (
          <img
            src={resolveStorageUrl(address)}
            alt=""
            loading="lazy"
            decoding="async"
            onLoad={() => setState('shown')}
            onError={() => setState('failed')}
          />
        )}
      </span>
    </button>
  )
}

function openViewer(address: string): void {
  void openDialog((close) => (
    <DialogCard>
      <div className={styles.viewer}>
        <header className={styles.heading}>
          <ScreenshotIcon width={18} height={18} />
          لقطة شاشة الدفع
          <button type="button" className={styles.close} aria-label="إغلاق" onClick={() => close()}>
            <CloseIcon width={20} height={20} />
          </button>
        </header>
        <div className={styles.large}>
          <ZoomablePicture
            address={address}
            label="لقطة شاشة الدفع"
            loading={<ProgressRing size={28} />}
            failed="فشل تحميل الصورة"
          />
        </div>
        <button type="button" className={look.filledButton} onClick={() => close()}>
          إغلاق
        </button>
      </div>
    </DialogCard>
  ))
}

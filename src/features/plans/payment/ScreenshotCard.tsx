import { useEffect, useState } from 'react'
import AddPhotoIcon from '~icons/ic/round-add-a-photo'
import ChosenIcon from '~icons/ic/round-check-circle'
import RemoveIcon from '~icons/ic/round-close'
import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { pickPicture, useIsMakingPicture } from '../../../app/widgets/pictures/pickPicture.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import styles from './ScreenshotCard.module.css'

interface ScreenshotCardProps {
  screenshot: Blob | undefined
  isNeeded: boolean
  onChange: (screenshot: Blob | undefined) => void
}

/** The picture that proves the transfer. A tap picks it, or another one in its place. */
export function ScreenshotCard({ screenshot, isNeeded, onChange }: ScreenshotCardProps) {
  const isMaking = useIsMakingPicture()

  async function pickScreenshot(): Promise<void> {
    try {
      const picture = await pickPicture({ longestSide: 1920, quality: 0.85 })
      if (picture) onChange(picture)
    } catch (error) {
      log(`Image picker error: ${errorText(error)}`)
      showErrorSnackBar('تعذّر فتح الصورة')
    }
  }

  return (
    <div className={styles.card} data-chosen={screenshot !== undefined && !isMaking}>
      <button type="button" className={styles.pick} onClick={() => void pickScreenshot()}>
        {isMaking ? (
          <>
            <span className={styles.camera}>
              <ProgressRing size={22} />
            </span>
            <strong>جارِ تجهيز الصورة...</strong>
            <span className={styles.optional}>يرجى الانتظار</span>
          </>
        ) : screenshot ? (
          <>
            <Picture file={screenshot} />
            <span className={styles.chosen}>
              <ChosenIcon width={18} height={18} />
              تم اختيار الصورة
            </span>
          </>
        ) : (
          <>
            <span className={styles.camera}>
              <AddPhotoIcon width={22} height={22} />
            </span>
            <strong>ارفع صورة تأكيد الدفع</strong>
            <span className={isNeeded ? styles.needed : styles.optional}>
              {isNeeded ? 'مطلوب — يجب رفع الصورة' : 'اختياري — لتسريع المراجعة'}
            </span>
          </>
        )}
      </button>
      {screenshot && !isMaking && (
        <button type="button" className={styles.remove} aria-label="إزالة الصورة" onClick={() => onChange(undefined)}>
          <RemoveIcon width={16} height={16} />
        </button>
      )}
    </div>
  )
}

function Picture({ file }: { file: Blob }) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const made = URL.createObjectURL(file)
    setAddress(made)
    return () => URL.revokeObjectURL(made)
  }, [file])
  return <img className={styles.picture} src={address} alt="" />
}

import { useStore } from 'jotai'
import { useEffect, useState } from 'react'
import AddPhotoIcon from '~icons/ic/round-add-photo-alternate'
import BlockIcon from '~icons/ic/round-block'
import CloseIcon from '~icons/ic/round-close'
import { currentUserIdCell } from '../../core/people/AuthController.ts'
import { reportServiceCell } from '../../core/reports/SupabaseReportService.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { showErrorSnackBar } from '../messages/snackBars.ts'
import { pickPicture } from '../widgets/pictures/pickPicture.ts'
import styles from './ScreenshotField.module.css'

interface ScreenshotFieldProps {
  screenshot: Blob | undefined
  onChange: (screenshot: Blob | undefined) => void
}

/** The screenshot that proves a report. A user may send one a day. */
export function ScreenshotField({ screenshot, onChange }: ScreenshotFieldProps) {
  const minutesLeft = useScreenshotCooldown()
  const hours = Math.trunc(minutesLeft / 60)
  const minutes = minutesLeft % 60

  async function attach(): Promise<void> {
    if (minutesLeft > 0) {
      showErrorSnackBar(`يرجى الانتظار ${hours}س ${minutes}د قبل إرفاق لقطة شاشة أخرى (صورة واحدة في اليوم)`)
      return
    }
    try {
      const picture = await pickPicture({ longestSide: 1920, quality: 0.85 })
      if (picture) onChange(picture)
    } catch {
      showErrorSnackBar('تعذّر فتح الصورة')
    }
  }

  if (screenshot) return <Preview screenshot={screenshot} onRemove={() => onChange(undefined)} />
  return (
    <button type="button" className={styles.attach} data-blocked={minutesLeft > 0} onClick={() => void attach()}>
      {minutesLeft > 0 ? (
        <>
          <BlockIcon width={20} height={20} />
          صورة واحدة في اليوم ({hours}س {minutes}د متبقية)
        </>
      ) : (
        <>
          <AddPhotoIcon width={20} height={20} />
          إرفاق لقطة شاشة
        </>
      )}
    </button>
  )
}

function Preview({ screenshot, onRemove }: { screenshot: Blob; onRemove: () => void }) {
  const [address, setAddress] = useState('')
  useEffect(() => {
    const made = URL.createObjectURL(screenshot)
    setAddress(made)
    return () => URL.revokeObjectURL(made)
  }, [screenshot])

  return (
    <div className={styles.preview}>
      {address && <img src={address} alt="" />}
      <button type="button" className={styles.remove} aria-label="إزالة الصورة" onClick={onRemove}>
        <CloseIcon width={16} height={16} />
      </button>
      <span className={styles.badge}>لقطة شاشة مرفقة</span>
    </div>
  )
}

/** Minutes until the user may attach a screenshot again; 0 when that is possible now. */
function useScreenshotCooldown(): number {
  const store = useStore()
  const [minutesLeft, setMinutesLeft] = useState(0)
  useEffect(() => {
    let isShown = true
    const read = async () => {
      const last = await attempt('SupabaseReportService.checkScreenshotCooldown error: ', () =>
        store.get(reportServiceCell).checkScreenshotCooldown(store.get(currentUserIdCell)),
      )
      if (last && isShown) setMinutesLeft(1440 - Math.trunc((Date.now() - last.getTime()) / 60_000))
    }
    void read()
    return () => {
      isShown = false
    }
  }, [store])
  return minutesLeft
}

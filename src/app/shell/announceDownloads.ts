import { deviceStore } from '../../core/device/deviceStore.ts'
import { type DownloadEvent, downloadStateCell } from '../../core/maps/downloadStateCell.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../messages/snackBars.ts'

/** Tells the user on every page how the download of a map is going. */
export function announceDownloads(): void {
  let last = deviceStore.get(downloadStateCell)
  deviceStore.sub(downloadStateCell, () => {
    const present = deviceStore.get(downloadStateCell)
    if (present && present.status !== last?.status) announce(present, last)
    last = present
  })
}

const causes = { full: ': لا توجد مساحة كافية على الهاتف', missing: ': ملف الخريطة غير موجود' }

function announce({ status, displayName, cause }: DownloadEvent, last: DownloadEvent | null): void {
  if (status === 'downloading' && last?.status !== 'paused') {
    showSuccessSnackBar(`بدء تحميل: ${displayName}`, 'var(--primary)')
  }
  if (status === 'completed') showSuccessSnackBar(`تم تحميل ${displayName} ✓`)
  if (status === 'failed') showErrorSnackBar(`فشل تحميل ${displayName}${cause ? causes[cause] : ''}`)
  if (status === 'cancelled') showSuccessSnackBar(`تم إلغاء تحميل ${displayName}`, 'var(--warning)')
}

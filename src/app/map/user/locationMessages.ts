import NoLocationIcon from '~icons/ic/round-location-off'
import type { Icon } from '../../Icon.ts'
import { showErrorSnackBar, showSuccessSnackBar } from '../../messages/snackBars.ts'
import { askToConfirm } from '../../widgets/ConfirmDialog.tsx'
import type { LocationTrouble } from './locateUser.ts'

/** A position that is less exact than this, in metres, comes from the network. */
const exact = 100

export const isExact = ({ accuracy }: { accuracy: number }): boolean => accuracy <= exact

export function tellLocated({ fix, isNew }: { fix: { accuracy: number }; isNew: boolean }): void {
  if (!isNew) showSuccessSnackBar('موقع تقريبي (آخر معروف) ✓', 'var(--warning)')
  else if (isExact(fix)) showSuccessSnackBar('تم تحديد موقعك ✓')
  else showSuccessSnackBar('موقع تقريبي (شبكة) ✓', 'var(--warning)')
}

const messages = {
  refused: 'تم رفض إذن الموقع',
  off: 'يرجى تفعيل خدمة الموقع',
  late: 'فشل تحديد الموقع — حاول مرة أخرى',
}

export function tellTrouble(trouble: LocationTrouble): void {
  if (trouble !== 'refusedForGood') {
    showErrorSnackBar(messages[trouble])
    return
  }
  void askForSettings({
    icon: NoLocationIcon,
    accentColor: 'var(--error)',
    title: 'إذن الموقع مرفوض',
    message: 'تم رفض إذن الموقع نهائياً. يرجى الذهاب إلى إعدادات التطبيق وتفعيل إذن الموقع يدوياً.',
  })
}

interface Reason {
  icon: Icon
  accentColor: string
  title: string
  message: string
}

/** A web page can't open the phone's settings, so it only says where to look. */
export async function askForSettings(reason: Reason): Promise<void> {
  if (await askToConfirm({ ...reason, confirmLabel: 'فتح الإعدادات' })) {
    showErrorSnackBar('اسمح بالوصول إلى الموقع من إعدادات المتصفح أو الهاتف')
  }
}

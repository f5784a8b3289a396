import ExitIcon from '~icons/ic/round-exit-to-app'
import PowerIcon from '~icons/ic/round-power-settings-new'
import WarningIcon from '~icons/ic/round-warning'
import { askToConfirm } from '../widgets/ConfirmDialog.tsx'

const answers = { confirmLabel: 'خروج', cancelLabel: 'بقاء' }

export function askToLeaveNewListing(hasData: boolean): Promise<boolean> {
  if (hasData) {
    return askToConfirm({
      ...answers,
      title: 'خروج من الإضافة؟',
      message: 'أدخلت بيانات بالفعل. هل أنت متأكد من الخروج؟',
      accentColor: 'var(--warning)',
      icon: WarningIcon,
    })
  }
  return askToConfirm({
    ...answers,
    title: 'إغلاق الإضافة؟',
    message: 'هل أنت متأكد من الخروج من شاشة الإضافة؟',
    accentColor: 'var(--secondary)',
    icon: ExitIcon,
  })
}

export function askToCloseApp(): Promise<boolean> {
  return askToConfirm({
    ...answers,
    title: 'إغلاق التطبيق؟',
    message: 'هل أنت متأكد من أنك تريد الخروج من التطبيق؟',
    accentColor: 'var(--error)',
    icon: PowerIcon,
  })
}

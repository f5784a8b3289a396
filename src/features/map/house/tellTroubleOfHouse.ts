import NoGpsIcon from '~icons/ic/round-gps-off'
import type { LocationTrouble } from '../../../app/map/user/locateUser.ts'
import { askForSettings, tellTrouble } from '../../../app/map/user/locationMessages.ts'

export function tellTroubleOfHouse(trouble: LocationTrouble): void {
  if (trouble !== 'off') {
    tellTrouble(trouble)
    return
  }
  void askForSettings({
    icon: NoGpsIcon,
    accentColor: 'var(--warning)',
    title: 'خدمة الموقع معطلة',
    message: 'يرجى تفعيل GPS من إعدادات الجهاز لتحديد موقعك.',
  })
}

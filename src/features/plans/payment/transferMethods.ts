import BankIcon from '~icons/ic/round-account-balance'
import PhoneIcon from '~icons/ic/round-smartphone'
import type { Icon } from '../../../app/Icon.ts'
import type { AppConfig } from '../../../core/settings/AppConfig.ts'
import type { PaymentForm } from './PaymentForm.ts'

interface TransferMethod {
  readonly title: string
  readonly icon: Icon
  readonly color: string
}

/** The two ways in which owners send money. */
export const transferMethods: Readonly<Record<PaymentForm['method'], TransferMethod>> = {
  ccp: { title: 'بريد الجزائر (CCP)', icon: BankIcon, color: 'var(--primary)' },
  baridimob: { title: 'بريدي موب (BaridiMob)', icon: PhoneIcon, color: 'var(--success)' },
}

/** Where the money goes. What no admin has entered yet is empty. */
export function transferAccount(method: PaymentForm['method'], config: AppConfig | undefined) {
  if (!config) return { number: '', holder: '' }
  return method === 'ccp'
    ? { number: config.ccpNumber, holder: config.ccpNameAr || config.ccpName }
    : { number: config.baridiMobNumber, holder: config.baridiMobCCPNameAr || config.baridiMobCCPNameEn }
}

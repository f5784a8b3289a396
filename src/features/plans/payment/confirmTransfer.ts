import PaymentIcon from '~icons/ic/round-payment'
import { askToConfirm } from '../../../app/widgets/ConfirmDialog.tsx'
import type { Plan } from '../../../core/plans/Plan.ts'
import type { PaymentMethod } from '../../../core/plans/SubscriptionRequest.ts'
import { planColorFromHex } from '../planLook.ts'
import { transferMethods } from './transferMethods.ts'

/** The last question before the request goes to the admins. */
export const confirmTransfer = ({ priceDa, colorHex }: Plan, method: PaymentMethod): Promise<boolean> =>
  askToConfirm({
    title: 'تأكيد الدفع',
    icon: PaymentIcon,
    accentColor: planColorFromHex(colorHex),
    message: `هل قمت بتحويل ${priceDa} د.ج عبر ${transferMethods[method].title}؟\n\nستتم مراجعة طلبك من قبل الإدارة.`,
    confirmLabel: 'نعم، تأكيد',
  })

import MegaphoneIcon from '~icons/ic/round-campaign'
import BookingIcon from '~icons/ic/round-event'
import SystemIcon from '~icons/ic/round-info'
import BellIcon from '~icons/ic/round-notifications'
import PlanIcon from '~icons/ic/round-workspace-premium'
import type { Icon } from '../../../app/Icon.ts'

interface NotificationLook {
  readonly label: string
  readonly icon: Icon
  readonly color: string
}

const looks: Readonly<Record<string, NotificationLook>> = {
  booking: { label: 'حجز', icon: BookingIcon, color: 'var(--secondary)' },
  system: { label: 'نظام', icon: SystemIcon, color: 'var(--primary)' },
  admin: { label: 'إدارة', icon: MegaphoneIcon, color: 'var(--warning)' },
  announcement: { label: 'إعلان', icon: MegaphoneIcon, color: 'var(--warning)' },
  subscription: { label: 'اشتراك', icon: PlanIcon, color: 'var(--gold)' },
}

/** The label, icon and colour for a type of notification. An unknown type is its own label. */
export const notificationLook = (type: string): NotificationLook =>
  (Object.hasOwn(looks, type) ? looks[type] : undefined) ?? { label: type, icon: BellIcon, color: 'var(--warning)' }

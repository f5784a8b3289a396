import { useAtomValue } from 'jotai'
import InfoIcon from '~icons/ic/outline-info'
import ActiveIcon from '~icons/ic/round-check-circle'
import ForwardIcon from '~icons/ic/round-chevron-left'
import StarIcon from '~icons/ic/round-star'
import WarningIcon from '~icons/ic/round-warning'
import PremiumIcon from '~icons/ic/round-workspace-premium'
import { openPage } from '../../../app/navigation/openPages.ts'
import { ActionButton } from '../../../app/widgets/buttons/ActionButton.tsx'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { planStateCell } from '../../../core/plans/PlanController.ts'
import { Pill } from './Pill.tsx'
import { PlanCountdown } from './PlanCountdown.tsx'
import styles from './SubscriptionCard.module.css'
import { SweepingLine } from './SweepingLine.tsx'

const openStatus = () => void openPage('subscriptionStatus')

/** The owner's plan, how long it still runs, and the way to another one. */
export function SubscriptionCard() {
  const { currentPlan } = useAtomValue(planStateCell)
  // A paid plan that has ended is replaced by the free one, which never ends.
  const isActive = !!currentPlan
  const Icon = isActive ? ActiveIcon : WarningIcon

  return (
    <SectionCard title="الاشتراك" icon={PremiumIcon} color="var(--secondary)">
      <SweepingLine />
      <div className={styles.contents}>
        <div className={styles.plan}>
          <button type="button" className={styles.name} onClick={openStatus}>
            {currentPlan?.name.toUpperCase() ?? 'بدون خطة'}
          </button>
          <Pill color={isActive ? 'var(--success)' : 'var(--warning)'} isLive={isActive}>
            <Icon width={14} height={14} />
            {isActive ? 'نشط' : 'بدون خطة'}
          </Pill>
        </div>
        <PlanCountdown />
        <button type="button" className={styles.status} onClick={openStatus}>
          <InfoIcon width={18} height={18} />
          <span>عرض حالة الاشتراك وسجل الطلبات</span>
          <ForwardIcon width={20} height={20} />
        </button>
        <ActionButton
          label="ترقية / تجديد الخطة"
          icon={StarIcon}
          color="var(--secondary)"
          onTap={() => void openPage('choosePlan')}
        />
      </div>
    </SectionCard>
  )
}

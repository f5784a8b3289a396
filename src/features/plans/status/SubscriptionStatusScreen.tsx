import { useAtomValue } from 'jotai'
import OpenLockIcon from '~icons/ic/round-lock-open'
import StarsIcon from '~icons/ic/round-stars'
import { openPage } from '../../../app/navigation/openPages.ts'
import { useComingIntoView } from '../../../app/useComingIntoView.ts'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { planControllerCell } from '../../../core/plans/PlanController.ts'
import { freeModeCell } from '../../../core/settings/ConfigController.ts'
import { ownPlanCell } from './ownPlanCell.ts'
import { PlanChips } from './PlanChips.tsx'
import { PlanStatusCard } from './PlanStatusCard.tsx'
import { RequestHistory } from './RequestHistory.tsx'
import styles from './SubscriptionStatusScreen.module.css'

/** An owner's plan, its features, and all his requests for plans. */
export function SubscriptionStatusScreen() {
  const isFreeMode = useAtomValue(freeModeCell)
  const own = useAtomValue(ownPlanCell)
  const { plan, state } = own
  const controller = useAtomValue(planControllerCell)
  const userId = useAtomValue(currentUserIdCell)
  // An admin may have given a plan without a request: nothing in the list below would tell.
  useComingIntoView(() => void controller.refreshFromDB(userId))

  return (
    <PageFrame title="حالة الاشتراك" showBack accentColor="var(--secondary)">
      <div className={styles.page}>
        {isFreeMode && <FreeModeBanner isPaused={state === 'paused'} />}
        {(!isFreeMode || (plan && !plan.isFree)) && <PlanStatusCard {...own} />}
        {plan && !isFreeMode && <PlanChips plan={plan} />}
        <RequestHistory />
        {!isFreeMode && (
          <PrimaryActionButton
            label={state === 'running' ? 'تجديد / تغيير الخطة' : 'اشترك الآن'}
            icon={StarsIcon}
            color="var(--secondary)"
            onTap={() => void openPage('choosePlan')}
          />
        )}
      </div>
    </PageFrame>
  )
}

const FreeModeBanner = ({ isPaused }: { isPaused: boolean }) => (
  <div className={styles.banner}>
    <span className={styles.lock}>
      <OpenLockIcon width={22} height={22} />
    </span>
    <div>
      <strong className={styles.allFree}>الوضع المجاني مفعّل</strong>
      <p>
        {isPaused
          ? 'جميع الميزات مفتوحة مجاناً — عداد اشتراكك متوقّف ⏸'
          : 'جميع الميزات مفتوحة مجاناً — لا حاجة للاشتراك في خطة مدفوعة'}
      </p>
    </div>
  </div>
)

import SaleIcon from '~icons/ic/round-sell'
import WarningIcon from '~icons/ic/round-warning'
import { openPage } from '../../app/navigation/openPages.ts'
import { askToConfirm } from '../../app/widgets/ConfirmDialog.tsx'
import { type PlanLimit, salesNotAllowed } from './publish/planDecision.ts'

/** Tells the owner which limit of his plan he has met, and leads him to the other plans. */
export async function showPlanLimitAlert(limit: PlanLimit): Promise<void> {
  const wantsPlans = await askToConfirm({
    ...limit,
    accentColor: 'var(--warning)',
    icon: limit === salesNotAllowed ? SaleIcon : WarningIcon,
    confirmLabel: 'عرض الخطط',
    cancelLabel: null,
  })
  if (wantsPlans) void openPage('choosePlan')
}

import SaleIcon from '~icons/ic/round-sell'
import WarningIcon from '~icons/ic/round-warning'
import { openPage } from '../../app/navigation/openPages.ts'
import { askToConfirm } from '../../app/widgets/ConfirmDialog.tsx'
import { type PlanLimit, salesNotAllowed } from './publish/planDecision.ts'

/** Tells the owner which limit of his plan he has met, and leads him to the other plans. */
async function tell(limit: PlanLimit, cancelLabel?: null): Promise<void> {
  const wantsPlans = await askToConfirm({
    ...limit,
    accentColor: 'var(--warning)',
    icon: limit === salesNotAllowed ? SaleIcon : WarningIcon,
    confirmLabel: 'عرض الخطط',
    cancelLabel,
  })
  if (wantsPlans) void openPage('choosePlan')
}

/** In the wizard, which cannot go on. */
export const showPlanLimitAlert = (limit: PlanLimit): Promise<void> => tell(limit, null)

/** In the editor, where the rest can still be changed. */
export const showPlanLimitDialog = (limit: PlanLimit): Promise<void> => tell(limit)

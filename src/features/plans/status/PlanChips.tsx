import CheckIcon from '~icons/ic/round-check'
import StarIcon from '~icons/ic/round-star'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { Plan } from '../../../core/plans/Plan.ts'
import { isCustomPlan } from '../../../core/plans/resolvePlanByName.ts'
import { housesText, photosText, planColorFromHex } from '../planLook.ts'
import styles from './PlanChips.module.css'

/** The features of the plan, each in a few words. */
export function PlanChips({ plan }: { plan: Plan }) {
  const color = planColorFromHex(plan.colorHex)
  const chips: [text: string | false, color: string][] = [
    [housesText(plan), color],
    [photosText(plan), 'var(--primary)'],
    [plan.appearsOnMap && 'ظهور على الخريطة', 'var(--success)'],
    [plan.hasVIPMarker && 'علامة VIP', 'var(--gold)'],
    [plan.hasPrioritySearch && 'بحث ذو أولوية (هدية)', 'var(--success)'],
    [plan.isFree && 'مجاني للأبد', 'var(--success)'],
    // The price of a plan that was made for one owner is that of its whole time.
    [`${plan.priceDa} د.ج${isCustomPlan(plan.name) ? '' : '/شهر'}`, 'var(--gold)'],
  ]
  return (
    <SectionCard title="ميزات الخطة" icon={StarIcon} color={color}>
      <ul className={styles.chips}>
        {chips.map(
          ([text, tone]) =>
            text && (
              <li key={text} className={styles.chip} style={{ '--accent': tone }}>
                <CheckIcon width={12} height={12} />
                {text}
              </li>
            ),
        )}
      </ul>
    </SectionCard>
  )
}

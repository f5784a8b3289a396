import BoltIcon from '~icons/ic/round-bolt'
import HomeIcon from '~icons/ic/round-home'
import MapIcon from '~icons/ic/round-map'
import PhotosIcon from '~icons/ic/round-photo-library'
import StarIcon from '~icons/ic/round-star'
import RisingIcon from '~icons/ic/round-trending-up'
import type { Icon } from '../../../app/Icon.ts'
import type { Plan } from '../../../core/plans/Plan.ts'
import { PlanHeader } from '../PlanHeader.tsx'
import { housesText, photosText } from '../planLook.ts'
import styles from './PlanSummaryCard.module.css'

export function PlanSummaryCard({ plan, color }: { plan: Plan; color: string }) {
  const { name, boostScore } = plan
  const isBest = name === 'Pro' || name === 'Agency'
  const stars = '⭐'.repeat(Math.min(Math.max(Math.floor(boostScore / 25), 1), 4))
  return (
    <section className={styles.card} data-best={isBest ? name : undefined}>
      <PlanHeader plan={plan} standsOut={isBest} />
      <ul className={styles.chips}>
        <Chip icon={HomeIcon} text={housesText(plan)} color={color} />
        <Chip icon={PhotosIcon} text={photosText(plan)} color="var(--primary)" />
        {plan.appearsOnMap && <Chip icon={MapIcon} text="ظهور على الخريطة" color="var(--success)" />}
        {plan.hasVIPMarker && <Chip icon={StarIcon} text="علامة VIP" color="var(--gold)" />}
        {plan.hasPrioritySearch && <Chip icon={BoltIcon} text="بحث ذو أولوية (هدية)" color="var(--success)" />}
        {boostScore > 0 && <Chip icon={RisingIcon} text={`قوة البحث: ${stars}`} color="var(--gold)" />}
      </ul>
    </section>
  )
}

const Chip = ({ icon: ChipIcon, text, color }: { icon: Icon; text: string; color: string }) => (
  <li className={styles.chip} style={{ '--accent': color }}>
    <ChipIcon width={12} height={12} />
    {text}
  </li>
)

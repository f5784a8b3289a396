import { GradientIcon } from '../../app/theme/GradientIcon.tsx'
import styles from './PlanIconBadge.module.css'
import { planIconFor } from './planLook.ts'

interface PlanIconBadgeProps {
  name: string
  color: string
}

/** The two best plans have colours of their own, from left to right. */
const gradients: Readonly<Record<string, readonly [from: string, to: string]>> = {
  pro: ['var(--secondary)', 'var(--primary)'],
  agency: ['var(--primary)', 'var(--secondary)'],
}

/** A plan's picture in a circle. */
export function PlanIconBadge({ name, color }: PlanIconBadgeProps) {
  const [from, to] = gradients[name.toLowerCase()] ?? [color, color]
  const Icon = planIconFor(name)
  return (
    <span
      className={styles.badge}
      data-glows={name.toLowerCase() in gradients}
      style={{ '--accent': color, '--from': from, '--to': to }}
    >
      <GradientIcon icon={Icon} size={20} from={from} to={to} />
    </span>
  )
}

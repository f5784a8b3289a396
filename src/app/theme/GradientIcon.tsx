import { useId } from 'react'
import type { Icon } from '../Icon.ts'
import styles from './gradients.module.css'

interface GradientIconProps {
  icon: Icon
  size: number
  /** The colour on the left. */
  from?: string
  /** The colour on the right. */
  to?: string
  /** For screen readers. Only needed when no text beside the icon says the same. */
  label?: string
}

/** An icon of the bundled set in two colours that run into each other. */
export function GradientIcon(props: GradientIconProps) {
  const { icon: Icon, size, from = 'var(--primary)', to = 'var(--secondary)', label } = props
  const id = useId()
  return (
    <span className={styles.icon} style={{ '--paint': `url(#${id})` }}>
      <svg width={0} height={0} aria-hidden>
        <linearGradient id={id} gradientUnits="userSpaceOnUse" x2={24}>
          <stop style={{ stopColor: from }} />
          <stop offset={1} style={{ stopColor: to }} />
        </linearGradient>
      </svg>
      <Icon width={size} height={size} aria-label={label} />
    </span>
  )
}

import type { Icon } from '../../../app/Icon.ts'
import styles from './DetailChips.module.css'

export interface DetailChip {
  readonly text: string
  readonly icon: Icon
  readonly color: string
  /** True for something that the property lacks. */
  readonly isFaint?: boolean
}

export const DetailChips = ({ chips }: { chips: readonly DetailChip[] }) => (
  <ul className={styles.chips}>
    {chips.map(({ text, icon: Icon, color, isFaint }) => (
      <li key={text} className={styles.chip} data-faint={isFaint} style={{ '--accent': color }}>
        <Icon width={14} height={14} aria-label={isFaint ? 'غير متوفر' : undefined} />
        {text}
      </li>
    ))}
  </ul>
)

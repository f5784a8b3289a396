import CheckIcon from '~icons/ic/round-check-circle'
import type { Icon } from '../../../app/Icon.ts'
import styles from './OptionRows.module.css'

export interface Choice {
  readonly value: string
  readonly label: string
  readonly detail?: string
  readonly icon: Icon
  readonly color: string
}

interface OptionRowsProps {
  label: string
  choices: readonly Choice[]
  chosen: string | undefined
  onChoose: (value: string) => void
}

/** A list of options, of which at most one is chosen. */
export const OptionRows = ({ label, choices, chosen, onChoose }: OptionRowsProps) => (
  <div className={styles.rows} role="radiogroup" aria-label={label}>
    {choices.map(({ value, label: name, detail, icon: OptionIcon, color }) => (
      <label key={value} className={styles.row} style={{ '--accent': color }}>
        <input type="radio" name={label} checked={value === chosen} onChange={() => onChoose(value)} />
        <OptionIcon width={22} height={22} />
        <span className={styles.words}>
          <span className={styles.name}>{name}</span>
          {detail && <span className={styles.detail}>{detail}</span>}
        </span>
        {value === chosen && <CheckIcon width={20} height={20} />}
      </label>
    ))}
  </div>
)

import CheckedIcon from '~icons/ic/round-check-box'
import EmptyIcon from '~icons/ic/round-check-box-outline-blank'
import styles from './Choice.module.css'
import type { Option } from './Option.ts'

interface CheckTilesProps {
  options: readonly Option[]
  chosen: ReadonlySet<string>
  onChange: (chosen: ReadonlySet<string>) => void
}

/** Any number of options. */
export const CheckTiles = ({ options, chosen, onChange }: CheckTilesProps) => (
  <div className={styles.list}>
    {options.map(({ value, label }) => {
      const isChosen = chosen.has(value)
      const Mark = isChosen ? CheckedIcon : EmptyIcon
      return (
        <button
          key={value}
          type="button"
          className={styles.tile}
          aria-pressed={isChosen}
          onClick={() => onChange(toggled(chosen, value))}
        >
          <Mark width={20} height={20} className={styles.mark} />
          <span className={styles.label}>{label}</span>
        </button>
      )
    })}
  </div>
)

/** The set with the value, or without it when it was there. What was ticked last stands last. */
export function toggled(set: ReadonlySet<string>, value: string): ReadonlySet<string> {
  const changed = new Set(set)
  if (!changed.delete(value)) changed.add(value)
  return changed
}

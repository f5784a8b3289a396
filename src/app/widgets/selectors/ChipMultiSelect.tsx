import CheckIcon from '~icons/ic/round-check-circle'
import EmptyIcon from '~icons/ic/round-radio-button-unchecked'
import look from '../../theme/look.module.css'
import styles from './ChipMultiSelect.module.css'

interface ChipMultiSelectProps {
  /** The stored values, each with its text. */
  options: Readonly<Record<string, string>>
  selection: ReadonlySet<string>
  onChange: (selection: ReadonlySet<string>) => void
  accentColor: string
}

/** A few options as chips, of which any number can be chosen. */
export function ChipMultiSelect({ options, selection, onChange, accentColor }: ChipMultiSelectProps) {
  function toggle(key: string): void {
    const changed = new Set(selection)
    if (!changed.delete(key)) changed.add(key)
    onChange(changed)
  }

  return (
    <div className={styles.chips} style={{ '--accent': accentColor }}>
      {Object.entries(options).map(([key, label]) => {
        const isSelected = selection.has(key)
        const Icon = isSelected ? CheckIcon : EmptyIcon
        return (
          <button
            key={key}
            type="button"
            className={isSelected ? `${styles.chip} ${look.inked}` : styles.chip}
            aria-pressed={isSelected}
            onClick={() => toggle(key)}
          >
            <Icon width={14} height={14} />
            {label}
          </button>
        )
      })}
    </div>
  )
}

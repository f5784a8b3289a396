import styles from './AdvancedChip.module.css'

interface AdvancedChoicesProps {
  /** The stored values, each with its text. */
  choices: Readonly<Record<string, string>>
  chosen: string
  /** The colours of choices that differ from their section. */
  colors?: Readonly<Record<string, string>>
  onChoose: (choice: string) => void
}

/** A few choices as pills, of which one is chosen. */
export function AdvancedChoices({ choices, chosen, colors = {}, onChoose }: AdvancedChoicesProps) {
  return (
    <div className={styles.choices}>
      {Object.entries(choices).map(([choice, label]) => (
        <button
          key={choice}
          type="button"
          className={styles.choice}
          aria-pressed={choice === chosen}
          style={colors[choice] ? { '--accent': colors[choice] } : undefined}
          onClick={() => onChoose(choice)}
        >
          <bdi>{label}</bdi>
        </button>
      ))}
    </div>
  )
}

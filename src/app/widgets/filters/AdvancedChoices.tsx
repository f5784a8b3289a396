import styles from './AdvancedChip.module.css'

interface AdvancedChoicesProps {
  /** What is stored, and the text that stands for it. */
  choices: Readonly<Record<string, string>>
  chosen: string
  /** For choices that have another colour than their section. */
  colors?: Readonly<Record<string, string>>
  onChoose: (choice: string) => void
}

/** One of a few choices, each a pill. */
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

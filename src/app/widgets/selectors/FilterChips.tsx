import type { ReactNode } from 'react'
import type { Icon } from '../../Icon.ts'
import styles from './FilterChips.module.css'

interface FilterChipsProps<Value> {
  choices: readonly { readonly value: Value; readonly label: string; readonly color: string }[]
  chosen: Value
  onChoose: (value: Value) => void
  /** The icon of the chosen one. */
  chosenIcon?: Icon
  /** Further chips, at the end of the row. */
  children?: ReactNode
}

/**
 * Chips that choose which part of a long list is shown. The row scrolls sideways, up to the edges of a page with 16 px
 * at its sides.
 */
export function FilterChips<Value extends string>(props: FilterChipsProps<Value>) {
  const { choices, chosen, onChoose, chosenIcon, children } = props
  return (
    <div className={styles.chips}>
      {choices.map(({ value, label, color }) => (
        <FilterChip
          key={value}
          label={label}
          color={color}
          isChosen={value === chosen}
          icon={value === chosen ? chosenIcon : undefined}
          onTap={() => onChoose(value)}
        />
      ))}
      {children}
    </div>
  )
}

interface FilterChipProps {
  label: string
  color: string
  isChosen: boolean
  icon?: Icon | undefined
  onTap: () => void
}

export const FilterChip = ({ label, color, isChosen, icon: ChipIcon, onTap }: FilterChipProps) => (
  <button type="button" className={styles.chip} aria-pressed={isChosen} style={{ '--accent': color }} onClick={onTap}>
    {ChipIcon && <ChipIcon width={16} height={16} />}
    {label}
  </button>
)

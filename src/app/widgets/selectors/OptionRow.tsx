import CheckIcon from '~icons/ic/round-check-circle'
import PlaceIcon from '~icons/ic/round-location-on'
import AllIcon from '~icons/ic/round-select-all'
import styles from './OptionRow.module.css'

interface OptionRowProps {
  label: string
  isSelected: boolean
  isAll: boolean
  onTap: () => void
}

/** A row of a sheet of options, in the sheet's accent colour. */
export function OptionRow({ label, isSelected, isAll, onTap }: OptionRowProps) {
  const Icon = isAll ? AllIcon : PlaceIcon
  return (
    <button type="button" className={styles.row} aria-pressed={isSelected} onClick={onTap}>
      <Icon width={18} height={18} />
      <span className={styles.label}>{label}</span>
      {isSelected && <CheckIcon width={20} height={20} />}
    </button>
  )
}

import { useRef } from 'react'
import ClearIcon from '~icons/ic/round-clear'
import SearchIcon from '~icons/ic/round-search'
import { directionOfField } from '../../../core/tools/direction.ts'
import styles from './SearchField.module.css'

interface SearchFieldProps {
  value: string
  hint: string
  onChange: (value: string) => void
}

/** A search field that narrows a list with each letter. */
export function SearchField({ value, hint, onChange }: SearchFieldProps) {
  const field = useRef<HTMLInputElement>(null)

  function clear(): void {
    onChange('')
    field.current?.focus()
  }

  return (
    <label className={styles.field} data-filled={value !== ''}>
      <SearchIcon width={20} height={20} className={styles.icon} />
      <input
        ref={field}
        value={value}
        dir={directionOfField(value)}
        placeholder={hint}
        aria-label={hint}
        enterKeyHint="search"
        autoComplete="off"
        maxLength={100}
        onChange={({ target }) => onChange(target.value)}
        // The list is already up to date, so Enter only closes the keyboard.
        onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
      />
      {value !== '' && (
        <button type="button" className={styles.clear} aria-label="مسح" onClick={clear}>
          <ClearIcon width={18} height={18} />
        </button>
      )}
    </label>
  )
}

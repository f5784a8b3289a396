import { Dropdown, type DropdownProps } from './Dropdown.tsx'
import styles from './LabeledDropdown.module.css'

/** The same in the two accents of the app. An option without a text of its own shows its name. */
export function LabeledDropdown({
  labels = {},
  ...props
}: DropdownProps & { labels?: Readonly<Record<string, string>> }) {
  const textOf = (option: string) => labels[option] ?? option.charAt(0).toUpperCase() + option.slice(1)
  return <Dropdown {...props} textOf={textOf} className={styles.dropdown} />
}

import { Dropdown, type DropdownProps } from './Dropdown.tsx'
import styles from './LabeledDropdown.module.css'

/** A menu in the two accent colours of the app. An option without a label shows its name. */
export function LabeledDropdown({
  labels = {},
  ...props
}: DropdownProps & { labels?: Readonly<Record<string, string>> }) {
  const textOf = (option: string) => labels[option] ?? option.charAt(0).toUpperCase() + option.slice(1)
  return <Dropdown {...props} textOf={textOf} className={styles.dropdown} />
}

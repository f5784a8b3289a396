import { Dropdown, type DropdownProps } from './Dropdown.tsx'

/** A menu of fixed options. `labels` holds the texts of those that are stored under another name. */
export function DropdownField({
  labels = {},
  ...props
}: DropdownProps & { labels?: Readonly<Record<string, string>> }) {
  return <Dropdown {...props} textOf={(option) => labels[option] ?? option} />
}

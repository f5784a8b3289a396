import { DropdownField } from '../../../app/widgets/selectors/DropdownField.tsx'
import { labelFor, listingOptions } from '../../../core/houses/listingOptions.ts'

interface ChoiceFieldProps {
  label: string
  value: string
  labels: Readonly<Record<string, string>>
  onChange: (value: string) => void
}

/**
 * One of the editor's options. A listing may hold another one, that only its country knows: it is offered too, so that
 * nobody takes the first of the list for what is stored.
 */
export function ChoiceField({ label, value, labels, onChange }: ChoiceFieldProps) {
  const isKnown = value === '' || Object.hasOwn(labels, value)
  const all = isKnown ? labels : { ...labels, [value]: labelFor(value, {}, ...Object.values(listingOptions)) }
  return <DropdownField label={label} value={value} options={Object.keys(all)} labels={all} onChange={onChange} />
}

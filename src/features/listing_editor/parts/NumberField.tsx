import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'

interface NumberFieldProps<Name extends string> {
  /** The form that it is a part of. */
  draft: Readonly<Record<Name, string>>
  change: (fields: { [Field in Name]?: string }) => void
  name: Name
  label: string
  hint: string
  /** A part of a metre or of a share counts too. */
  hasFraction?: boolean
  /** Digits that it takes: the backend's counts hold nine. */
  longest?: number
}

/** A number of a form, kept as it is typed. */
export function NumberField<Name extends string>(props: NumberFieldProps<Name>) {
  const { draft, change, name, label, hint, hasFraction = false, longest = 9 } = props

  function take(text: string): void {
    const fields: { [Field in Name]?: string } = {}
    fields[name] = text
    change(fields)
  }

  return (
    <LabeledTextField
      label={label}
      hint={hint}
      longest={longest}
      keyboard={hasFraction ? 'decimal' : 'number'}
      value={draft[name]}
      onChange={take}
    />
  )
}

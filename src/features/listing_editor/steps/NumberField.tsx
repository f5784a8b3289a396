import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import type { ListingDraft } from '../draft/ListingDraft.ts'

type TextName = { [Name in keyof ListingDraft]: ListingDraft[Name] extends string ? Name : never }[keyof ListingDraft]

interface NumberFieldProps {
  draft: ListingDraft
  change: (fields: Partial<ListingDraft>) => void
  name: TextName
  label: string
  hint: string
  /** A part of a metre or of a share counts too. */
  hasFraction?: boolean
  /** Digits that it takes: the backend's counts hold nine. */
  longest?: number
}

/** A number of the draft, kept as it is typed. */
export const NumberField = ({
  draft,
  change,
  name,
  label,
  hint,
  hasFraction = false,
  longest = 9,
}: NumberFieldProps) => (
  <LabeledTextField
    label={label}
    hint={hint}
    longest={longest}
    keyboard={hasFraction ? 'decimal' : 'number'}
    value={draft[name]}
    onChange={(text) => change({ [name]: text })}
  />
)

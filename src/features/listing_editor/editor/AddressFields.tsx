import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import { DropdownField } from '../../../app/widgets/selectors/DropdownField.tsx'
import { countryProfiles } from '../../../core/houses/countryProfiles.ts'
import { PlaceField } from '../parts/PlaceField.tsx'
import type { EditStepProps } from './EditStepProps.ts'

/** Where a listing lies, in words. */
export const AddressFields = ({ draft, change }: Pick<EditStepProps, 'draft' | 'change'>) => (
  <>
    <DropdownField
      label="البلد"
      value={draft.country}
      options={[...countryProfiles.keys()]}
      onChange={(country) => change({ country })}
    />
    <PlaceField draft={draft} change={change} />
    <LabeledTextField
      label="العنوان"
      hint="مثال: حي النسيم، شارع الأمل"
      value={draft.address}
      onChange={(address) => change({ address })}
    />
  </>
)

import { DropdownField } from '../../../app/widgets/selectors/DropdownField.tsx'
import { countryProfiles } from '../../../core/houses/countryProfiles.ts'
import { FormTextField } from '../parts/FormTextField.tsx'
import { PlaceField } from '../parts/PlaceField.tsx'
import type { EditStepProps } from './EditStepProps.ts'

/** The fields for a listing's address. */
export const AddressFields = ({ draft, change }: Pick<EditStepProps, 'draft' | 'change'>) => (
  <>
    <DropdownField
      label="البلد"
      value={draft.country}
      options={[...countryProfiles.keys()]}
      onChange={(country) => change({ country })}
    />
    <PlaceField draft={draft} change={change} />
    <FormTextField draft={draft} change={change} name="address" label="العنوان" hint="مثال: حي النسيم، شارع الأمل" />
  </>
)

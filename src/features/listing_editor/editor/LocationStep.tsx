import PlaceIcon from '~icons/ic/round-location-on'
import { AddressFields } from './AddressFields.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { FormSection } from './FormSection.tsx'
import { LocationBlock } from './LocationBlock.tsx'

/** The step for a listing's address and its place on the map. */
export const LocationStep = (step: EditStepProps) => (
  <>
    <FormSection title="الموقع" icon={PlaceIcon} color="var(--primary)">
      <AddressFields {...step} />
    </FormSection>
    <LocationBlock {...step} planNotice="الخطة: الموقع على الخريطة غير متاح." />
  </>
)

import FolderIcon from '~icons/ic/round-folder'
import CityIcon from '~icons/ic/round-location-city'
import ShieldIcon from '~icons/ic/round-shield'
import { ChipSection } from './ChipSection.tsx'
import { ChoiceField } from './ChoiceField.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { editLabels } from './editLabels.ts'
import { FormSection } from './FormSection.tsx'
import { LocationStep } from './LocationStep.tsx'

/** The step for a property's address, and for the papers that its owner has. */
export function SalePapersStep(step: EditStepProps) {
  const { house, draft, change } = step
  return (
    <>
      <LocationStep {...step} />
      <FormSection title="الوضع العمراني" icon={CityIcon} color="var(--primary)">
        <ChoiceField
          label="الوضع العمراني"
          value={draft.urbanStatus}
          labels={editLabels.urbanStatus}
          onChange={(urbanStatus) => change({ urbanStatus })}
        />
      </FormSection>
      <FormSection title="حالة المخاطر" icon={ShieldIcon} color="var(--error)">
        <ChoiceField
          label="حالة المخاطر"
          value={draft.riskStatus}
          labels={editLabels.riskStatus}
          onChange={(riskStatus) => change({ riskStatus })}
        />
      </FormSection>
      <ChipSection
        {...step}
        name="documents"
        title="الوثائق"
        icon={FolderIcon}
        color="var(--gold)"
        labels={house.listingType === 'land' ? editLabels.landDocuments : editLabels.propertyDocuments}
        note="هذه الوثائق لتعزيز مصداقية الإعلان فقط وليست رفع وثائق فعلية"
      />
    </>
  )
}

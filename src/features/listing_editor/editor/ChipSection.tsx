import type { Icon } from '../../../app/Icon.ts'
import { ChipMultiSelect } from '../../../app/widgets/selectors/ChipMultiSelect.tsx'
import { Note } from '../parts/Note.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { FormSection } from './FormSection.tsx'

interface ChipSectionProps extends EditStepProps {
  name: 'utilities' | 'nearbyServices' | 'documents'
  title: string
  icon: Icon
  color: string
  labels: Readonly<Record<string, string>>
  note?: string
}

/** Any number of what a property has. */
export const ChipSection = ({ draft, change, name, title, icon, color, labels, note }: ChipSectionProps) => (
  <FormSection title={title} icon={icon} color={color}>
    {note && <Note color={color}>{note}</Note>}
    <ChipMultiSelect
      options={labels}
      selection={draft[name]}
      onChange={(chosen) => change({ [name]: chosen })}
      accentColor={color}
    />
  </FormSection>
)

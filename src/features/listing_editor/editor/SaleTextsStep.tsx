import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { FormSection } from './FormSection.tsx'

/** What a property or plot is called, and whom to ask about it. */
export function SaleTextsStep({ house, draft, change }: EditStepProps) {
  const isLand = house.listingType === 'land'
  return (
    <FormSection color={isLand ? 'var(--warning)' : 'var(--secondary)'}>
      <LabeledTextField
        label="عنوان الإعلان"
        hint={isLand ? 'مثال: أرض للبيع في جيجل' : 'مثال: فيلا فاخرة للبيع في جيجل'}
        value={draft.title}
        onChange={(title) => change({ title })}
      />
      <LabeledTextField
        label="الوصف"
        hint={isLand ? 'صف الأرض بالتفصيل...' : 'صف عقارك بالتفصيل...'}
        lines={4}
        value={draft.description}
        onChange={(description) => change({ description })}
      />
      <LabeledTextField
        label="رقم الهاتف (اختياري)"
        hint="0555123456"
        keyboard="phone"
        value={draft.phone}
        onChange={(phone) => change({ phone })}
      />
    </FormSection>
  )
}

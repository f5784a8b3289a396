import RoadIcon from '~icons/ic/round-signpost'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import { Note } from '../parts/Note.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import { DeviceMapsCard } from './DeviceMapsCard.tsx'
import form from './form.module.css'
import { MapPart } from './MapPart.tsx'
import type { StepProps } from './StepProps.ts'

/** Where a rental stands on the map, and how far from the sea. */
export const LocationStep = ({ draft, change }: StepProps) => (
  <div className={form.fields}>
    <MapPart draft={draft} change={change} />
    <DeviceMapsCard />
    <SectionCard title="تفاصيل العنوان" icon={RoadIcon}>
      <div className={form.fields}>
        <LabeledTextField
          label="اسم الشارع / الحي"
          hint="مثال: شارع الشاطئ، جيجل"
          value={draft.address}
          onChange={(address) => change({ address })}
        />
        <NumberField
          draft={draft}
          change={(fields) => change({ ...fields, distanceAuto: false })}
          name="distanceText"
          label="المسافة إلى الشاطئ (متر)"
          hint="يُحسب تلقائياً عند تحديد الموقع على الخريطة"
        />
        {!draft.distanceText && (
          <Note>يتم حساب المسافة تلقائياً من أقرب شاطئ (بدون إنترنت). يمكنك أيضاً إدخالها يدوياً.</Note>
        )}
      </div>
    </SectionCard>
  </div>
)

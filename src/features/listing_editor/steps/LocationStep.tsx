import RoadIcon from '~icons/ic/round-signpost'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { FormTextField } from '../parts/FormTextField.tsx'
import { Note } from '../parts/Note.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import { DeviceMapsCard } from './DeviceMapsCard.tsx'
import form from './form.module.css'
import { MapPart } from './MapPart.tsx'
import type { StepProps } from './StepProps.ts'

/** The step for a rental's place on the map, and its distance from the sea. */
export const LocationStep = ({ draft, change }: StepProps) => (
  <div className={form.fields}>
    <MapPart draft={draft} change={change} />
    <DeviceMapsCard />
    <SectionCard title="تفاصيل العنوان" icon={RoadIcon}>
      <div className={form.fields}>
        <FormTextField
          draft={draft}
          change={change}
          name="address"
          label="اسم الشارع / الحي"
          hint="مثال: شارع الشاطئ، جيجل"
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

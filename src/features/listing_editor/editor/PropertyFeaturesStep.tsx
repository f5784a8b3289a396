import CityIcon from '~icons/ic/round-location-city'
import PowerIcon from '~icons/ic/round-power'
import StarIcon from '~icons/ic/round-star'
import { ToggleRow } from '../../../app/widgets/selectors/ToggleRow.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import form from '../steps/form.module.css'
import { ChipSection } from './ChipSection.tsx'
import { ChoiceField } from './ChoiceField.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { editLabels } from './editLabels.ts'
import { FormSection } from './FormSection.tsx'

/** The step for the size and features of a property, its utilities and the services nearby. */
export function PropertyFeaturesStep(step: EditStepProps) {
  const { draft, change } = step
  return (
    <>
      <FormSection title="المميزات" icon={StarIcon} color="var(--secondary)">
        <div className={form.pair}>
          <NumberField {...step} name="rooms" label="الغرف" hint="3" />
          <NumberField {...step} name="saleBaths" label="الحمامات" hint="2" />
        </div>
        <div className={form.pair}>
          <NumberField {...step} name="floors" label="الطوابق" hint="1" />
          <NumberField {...step} name="area" label="المساحة (م²)" hint="120" />
        </div>
        <NumberField {...step} name="frontage" label="الواجهة (م)" hint="10" hasFraction />
        <div className={form.pair}>
          <NumberField {...step} name="facadesCount" label="عدد الواجهات" hint="1" />
          <ChoiceField
            label="نوع الواجهة"
            value={draft.facadeType}
            labels={editLabels.facadeType}
            onChange={(facadeType) => change({ facadeType })}
          />
        </div>
        <ToggleRow label="حديقة" isOn={draft.hasGarden} onChange={(hasGarden) => change({ hasGarden })} />
        <ToggleRow label="جراج" isOn={draft.hasGarage} onChange={(hasGarage) => change({ hasGarage })} />
        <ToggleRow label="شرفة" isOn={draft.hasBalcony} onChange={(hasBalcony) => change({ hasBalcony })} />
        <ToggleRow label="مسبح" isOn={draft.hasPool} onChange={(hasPool) => change({ hasPool })} />
        <ToggleRow label="مصعد" isOn={draft.hasElevator} onChange={(hasElevator) => change({ hasElevator })} />
      </FormSection>
      <ChipSection
        {...step}
        name="utilities"
        title="المرافق"
        icon={PowerIcon}
        color="var(--primary)"
        labels={editLabels.utilities}
      />
      <ChipSection
        {...step}
        name="nearbyServices"
        title="الخدمات القريبة"
        icon={CityIcon}
        color="var(--warning)"
        labels={editLabels.nearbyServices}
      />
    </>
  )
}

import NearIcon from '~icons/ic/round-near-me'
import PlumbingIcon from '~icons/ic/round-plumbing'
import RulerIcon from '~icons/ic/round-straighten'
import { ToggleRow } from '../../../app/widgets/selectors/ToggleRow.tsx'
import { FormTextField } from '../parts/FormTextField.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import { OptionChips } from '../parts/OptionCards.tsx'
import form from '../steps/form.module.css'
import { saleOptions } from '../steps/saleOptions.ts'
import { ChipSection } from './ChipSection.tsx'
import type { EditStepProps } from './EditStepProps.ts'
import { editLabels } from './editLabels.ts'
import { FormSection } from './FormSection.tsx'

/** The step for the size and shape of a plot, its utilities and the places nearby. */
export function LandFeaturesStep(step: EditStepProps) {
  const { draft, change } = step
  return (
    <>
      <FormSection title="خصائص الأرض" icon={RulerIcon} color="var(--warning)">
        <div className={form.pair}>
          <NumberField {...step} name="area" label="المساحة (م²)" hint="500" />
          <NumberField {...step} name="frontage" label="الواجهة (م)" hint="20" hasFraction />
        </div>
        <div className={form.pair}>
          <NumberField {...step} name="facadesCount" label="عدد الواجهات" hint="1" />
          <NumberField {...step} name="roadAccessCount" label="منافذ طريق" hint="1" />
        </div>
        <ToggleRow label="أرض زاوية" isOn={draft.cornerLand} onChange={(cornerLand) => change({ cornerLand })} />
        <ToggleRow
          label="قابلة للتقسيم"
          isOn={draft.subdividable}
          onChange={(subdividable) => change({ subdividable })}
        />
        <h3 className={form.heading}>الشكل</h3>
        <OptionChips
          label="الشكل"
          isRow
          options={saleOptions.landShape}
          chosen={draft.landShape}
          onChoose={(landShape) => change({ landShape })}
        />
        <h3 className={form.heading}>الميل</h3>
        <OptionChips
          label="الميل"
          isRow
          options={saleOptions.landSlope}
          chosen={draft.landSlope}
          onChoose={(landSlope) => change({ landSlope })}
        />
        <FormTextField draft={draft} change={change} name="soilType" label="نوع التربة" hint="مثال: طينية، رملية..." />
      </FormSection>
      <ChipSection
        {...step}
        name="utilities"
        title="البنية التحتية"
        icon={PlumbingIcon}
        color="var(--primary)"
        labels={editLabels.landInfrastructure}
      />
      <ChipSection
        {...step}
        name="nearbyServices"
        title="القرب من"
        icon={NearIcon}
        color="var(--success)"
        labels={editLabels.landProximity}
      />
    </>
  )
}

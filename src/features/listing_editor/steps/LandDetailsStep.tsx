import RulerIcon from '~icons/ic/round-straighten'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { FormTextField } from '../parts/FormTextField.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import { OptionChips } from '../parts/OptionCards.tsx'
import { SwitchRow } from '../parts/SwitchRow.tsx'
import form from './form.module.css'
import type { StepProps } from './StepProps.ts'
import { saleOptions } from './saleOptions.ts'

/** The step for the size and the shape of a plot. */
export function LandDetailsStep(step: StepProps) {
  const { draft, change } = step
  return (
    <SectionCard title="خصائص الأرض" icon={RulerIcon} color="var(--secondary)">
      <div className={form.fields}>
        <div className={form.pair}>
          <NumberField {...step} name="area" label="المساحة (م²)" hint="500" />
          <NumberField {...step} name="frontage" label="الواجهة (م)" hint="20" hasFraction />
        </div>
        <div className={form.pair}>
          <NumberField {...step} name="landFacadesCount" label="عدد الواجهات" hint="1" />
          <NumberField {...step} name="roadAccessCount" label="منافذ طريق" hint="1" />
        </div>
        <SwitchRow label="أرض زاوية" isOn={draft.cornerLand} onChange={(cornerLand) => change({ cornerLand })} />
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
        <SwitchRow
          label="قابلة للتقسيم"
          isOn={draft.subdividable}
          onChange={(subdividable) => change({ subdividable })}
        />
      </div>
    </SectionCard>
  )
}

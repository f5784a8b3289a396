import StarIcon from '~icons/ic/round-star'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { ListingDraft } from '../draft/ListingDraft.ts'
import { NumberField } from '../parts/NumberField.tsx'
import { OptionCards } from '../parts/OptionCards.tsx'
import { SwitchRow } from '../parts/SwitchRow.tsx'
import form from './form.module.css'
import type { StepProps } from './StepProps.ts'
import { saleOptions } from './saleOptions.ts'

/** The step for the size and the features of a property for sale. */
export function PropertyDetailsStep(step: StepProps) {
  const { draft, change } = step
  const baths = <NumberField {...step} name="saleBaths" label="الحمامات" hint="2" />
  return (
    <SectionCard title="مميزات العقار" icon={StarIcon} color="var(--secondary)">
      <div className={form.fields}>
        {ListingDraft.isStudioOrRoom(draft) ? (
          baths
        ) : (
          <div className={form.pair}>
            <NumberField {...step} name="rooms" label="الغرف" hint="3" />
            {baths}
          </div>
        )}
        <div className={form.pair}>
          <NumberField {...step} name="floors" label="الطوابق" hint="1" />
          <NumberField {...step} name="area" label="المساحة (م²)" hint="120" />
        </div>
        <div className={form.pair}>
          <NumberField {...step} name="frontage" label="الواجهة (م)" hint="10" hasFraction />
          <NumberField {...step} name="facadesCount" label="عدد الواجهات" hint="1" />
        </div>
        <h3 className={form.heading}>موقع الباب / الواجهة</h3>
        <OptionCards
          label="موقع الباب / الواجهة"
          options={saleOptions.facadeType}
          chosen={draft.facadeType}
          onChoose={(facadeType) => change({ facadeType })}
        />
        <SwitchRow label="حديقة" isOn={draft.hasGarden} onChange={(hasGarden) => change({ hasGarden })} />
        <SwitchRow label="جراج" isOn={draft.hasGarage} onChange={(hasGarage) => change({ hasGarage })} />
        <SwitchRow label="شرفة" isOn={draft.hasBalcony} onChange={(hasBalcony) => change({ hasBalcony })} />
        <SwitchRow label="مسبح" isOn={draft.hasPool} onChange={(hasPool) => change({ hasPool })} />
        <SwitchRow label="مصعد" isOn={draft.hasElevator} onChange={(hasElevator) => change({ hasElevator })} />
      </div>
    </SectionCard>
  )
}

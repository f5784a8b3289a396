import PeopleIcon from '~icons/ic/round-people'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { LabeledDropdown } from '../../../app/widgets/selectors/LabeledDropdown.tsx'
import { Switch } from '../../../app/widgets/selectors/Switch.tsx'
import { countryProfiles } from '../../../core/houses/countryProfiles.ts'
import { ListingDraft } from '../draft/ListingDraft.ts'
import { editLabels } from '../editor/editLabels.ts'
import { FormTextField } from '../parts/FormTextField.tsx'
import { GuestTypes } from '../parts/GuestTypes.tsx'
import { NumberField } from '../parts/NumberField.tsx'
import { PlaceField } from '../parts/PlaceField.tsx'
import form from './form.module.css'
import styles from './RentDetailsStep.module.css'
import type { StepProps } from './StepProps.ts'

const home = 'الجزائر'

/** The step for a rental's type, size and place, and the guests for whom it is. */
export function RentDetailsStep({ draft, change }: StepProps) {
  const step = { draft, change }
  const baths = <NumberField {...step} name="baths" label="الحمامات" hint="1" />
  const isOneRoom = ListingDraft.isStudioOrRoom(draft)

  return (
    <SectionCard>
      <div className={form.fields}>
        <FormTextField draft={draft} change={change} name="title" label="اسم العقار" hint="مثال: فيلا نسيم البحر" />
        <LabeledDropdown
          label="نوع العقار"
          value={draft.propertyType}
          options={Object.keys(editLabels.rentalType)}
          labels={editLabels.rentalType}
          onChange={(propertyType) => change({ propertyType })}
        />
        {isOneRoom ? (
          <div className={form.pair}>
            {baths}
            <NumberField {...step} name="maxGuests" label="الحد الأقصى للعملاء" hint="2" />
          </div>
        ) : (
          <>
            <div className={form.triple}>
              <NumberField {...step} name="rooms" label="الغرف" hint="3" />
              <NumberField {...step} name="bedrooms" label="غرف النوم" hint="2" />
              {baths}
            </div>
            <div className={form.triple}>
              <NumberField {...step} name="kitchens" label="المطابخ" hint="1" />
              <NumberField {...step} name="livingRooms" label="غرف المعيشة" hint="1" />
              <NumberField {...step} name="maxGuests" label="الحد الأقصى للعملاء" hint="8" />
            </div>
          </>
        )}
        <div className={form.pair}>
          <NumberField {...step} name="minimumStay" label="الحد الأدنى للإقامة (أيام)" hint="1" />
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch is its control */}
          <label className={styles.yearly}>
            إيجار سنوي
            <Switch
              isOn={draft.yearlyRent}
              onChange={(yearlyRent) => change({ yearlyRent })}
              accentColor="var(--secondary)"
            />
          </label>
        </div>
        <FormTextField
          draft={draft}
          change={change}
          name="phone"
          label="رقم الهاتف (اختياري)"
          hint="مثال: 0555123456"
          keyboard="phone"
        />
        <LabeledDropdown
          label="البلد"
          value={draft.country}
          options={[...countryProfiles.keys()]}
          onChange={(country) => change(country === home ? { country } : { country, wilaya: '' })}
        />
        <PlaceField draft={draft} change={change} />
        <FormTextField draft={draft} change={change} name="address" label="العنوان" hint="شارع، حي..." />
        <FormTextField draft={draft} change={change} name="description" label="الوصف" hint="صف عقارك..." lines={4} />
        <FormTextField
          draft={draft}
          change={change}
          name="rentalRules"
          label="قواعد الإيجار"
          hint="مثال: لا تدخين، لا حيوانات أليفة، الهدوء بعد 10 مساءً"
          lines={3}
        />
        <SectionCard title="نوع العملاء المسموح" icon={PeopleIcon} color="var(--secondary)" contentPadding="0">
          <GuestTypes chosen={draft.guestType} onChoose={(guestType) => change({ guestType })} />
        </SectionCard>
      </div>
    </SectionCard>
  )
}

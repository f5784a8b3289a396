/*
 * Shows the selection widgets together, driven by the state of one component, so a choice can be
 * seen taking effect. Several widgets read and write the same value, which means that choosing in
 * one also moves the others. The country takes a longer way: a field opens the option sheet, the
 * code waits for the answer, and only a real choice is stored.
 */
import { useState } from 'react'
import CheckIcon from '~icons/ic/round-check'
import CloseIcon from '~icons/ic/round-close'
import SwapIcon from '~icons/ic/round-currency-exchange'
import HomeIcon from '~icons/ic/round-home'
import PlaceIcon from '~icons/ic/round-location-on'
import GlobeIcon from '~icons/ic/round-public'
import { showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { newHouseAmenityIcons } from '../../app/newHouseAmenityIcons.ts'
import { ChipMultiSelect } from '../../app/widgets/selectors/ChipMultiSelect.tsx'
import { CountryDropdown } from '../../app/widgets/selectors/CountryDropdown.tsx'
import { DropdownField } from '../../app/widgets/selectors/DropdownField.tsx'
import { FilterChips } from '../../app/widgets/selectors/FilterChips.tsx'
import { GlowActionChip } from '../../app/widgets/selectors/GlowActionChip.tsx'
import { LabeledDropdown } from '../../app/widgets/selectors/LabeledDropdown.tsx'
import { chooseOption } from '../../app/widgets/selectors/OptionSheet.tsx'
import { RadioOptionCard } from '../../app/widgets/selectors/RadioOptionCard.tsx'
import { SelectorField } from '../../app/widgets/selectors/SelectorField.tsx'
import { ToggleRow } from '../../app/widgets/selectors/ToggleRow.tsx'
import { WilayaPicker } from '../../app/widgets/selectors/WilayaPicker.tsx'
import { newHouseAmenities } from '../../core/houses/amenities.ts'
import { countryProfiles } from '../../core/houses/countryProfiles.ts'
import { Example } from '../Example.tsx'

export const title = 'Selectors and chips'

/**
 * The entry for all countries comes first and equals the initial country, so the sheet starts with
 * a current value that is among its options. The spread turns the iterator from keys() into array
 * items.
 */
const countries = ['الكل', ...countryProfiles.keys()]
/**
 * The keys are what the selection holds, as in the initial set of 'water' and 'road'; the texts
 * are for display. The last text is far longer than the rest, which shows how a chip copes with
 * it.
 */
const utilities = {
  water: 'ماء',
  electricity: 'كهرباء',
  gas: 'غاز',
  internet: 'إنترنت',
  sewage: 'صرف صحي',
  road: 'طريق معبد يصل إلى باب المنزل مباشرة من الطريق الوطني',
}

export default function Selectors() {
  // Both selector fields open the same sheet and the answer lands here. Only the first field reads
  // it; the second has a fixed value and stays as it is.
  const [country, setCountry] = useState('الكل')
  // Only the first picker shows this value. The other two have a fixed value of their own but
  // write here, so a choice made in them appears in the first.
  const [wilaya, setWilaya] = useState('المنيعة')
  const [guestCountry, setGuestCountry] = useState('')
  // Shared by the filter chips, two of the dropdowns and the radio cards, which do not all offer
  // the same values. 'all' exists only among the chips and 'land' only in the dropdowns. After
  // choosing 'land', for example, neither radio card matches, since they stand for 'sell' and
  // 'rent'.
  const [type, setType] = useState('sell')
  // The set is read-only, so a change has to arrive as a new set. React compares state by identity
  // and would skip the render if the same set came back altered.
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set(['water', 'road']))
  // The second toggle shows the opposite of this value and negates what it reports. Switching it
  // on reports true, stores false and so switches the first one off.
  const [isOn, setIsOn] = useState(true)

  async function choose(): Promise<void> {
    const option = await chooseOption({
      title: 'البلد',
      options: countries,
      current: country,
      accentColor: 'var(--primary)',
    })
    // Undefined means that no option was chosen, and the old country then stays.
    if (option !== undefined) setCountry(option)
  }

  return (
    <>
      <Example name="SelectorField, chooseOption">
        <SelectorField label="البلد" value={country} icon={GlobeIcon} accentColor="var(--primary)" onTap={choose} />
        <SelectorField label="الولاية" value="وهران" icon={PlaceIcon} accentColor="var(--primary)" onTap={choose} />
      </Example>
      <Example name="FilterChips">
        <FilterChips
          choices={[
            { value: 'all', label: 'الكل', color: 'var(--text-primary)' },
            { value: 'rent', label: 'إيجار', color: 'var(--primary)' },
            { value: 'sell', label: 'بيع', color: 'var(--success)' },
          ]}
          chosen={type}
          onChoose={setType}
        />
      </Example>
      <Example name="WilayaPicker: chosen, empty, without regions">
        <WilayaPicker value={wilaya} onChange={setWilaya} country="الجزائر" accentColor="var(--secondary)" />
        <WilayaPicker value="" onChange={setWilaya} country="الجزائر" accentColor="var(--primary)" includeAll />
        <WilayaPicker
          value=""
          onChange={setWilaya}
          country="أخرى"
          accentColor="var(--primary)"
          fallback={<input placeholder="المدينة/المنطقة" />}
        />
      </Example>
      <Example name="DropdownField, CountryDropdown, LabeledDropdown">
        <DropdownField
          label="نوع الإعلان"
          value={type}
          options={['rent', 'sell', 'land']}
          labels={{ rent: 'إيجار', sell: 'بيع' }}
          onChange={setType}
        />
        <CountryDropdown label="البلد" value={guestCountry} onChange={setGuestCountry} />
        <LabeledDropdown label="حالة المنزل" value={type} options={['rent', 'sell', 'land']} onChange={setType} />
      </Example>
      <Example name="ToggleRow">
        <ToggleRow label="السعر قابل للتفاوض" isOn={isOn} onChange={setIsOn} />
        <ToggleRow
          label="يتوفر التقسيط على أربع وعشرين شهراً دون فوائد بنكية للمشتري"
          isOn={!isOn}
          onChange={(on) => setIsOn(!on)}
        />
      </Example>
      <Example name="ChipMultiSelect">
        <ChipMultiSelect options={utilities} selection={chosen} onChange={setChosen} accentColor="var(--primary)" />
      </Example>
      <Example name="RadioOptionCard">
        <div>
          {Object.entries({ sell: 'بيع عادي', rent: 'مبادلة بعقار آخر في نفس الولاية أو في ولاية مجاورة' }).map(
            ([value, label]) => (
              <RadioOptionCard
                key={value}
                value={value}
                groupValue={type}
                label={label}
                icon={value === 'sell' ? HomeIcon : SwapIcon}
                accentColor="var(--secondary)"
                onSelected={setType}
              />
            ),
          )}
        </div>
      </Example>
      <Example name="newHouseAmenityIcons">
        <div style={{ display: 'flex', flexWrap: 'wrap', gap: 12 }}>
          {newHouseAmenities.map((amenity) => {
            // A JSX tag cannot be an indexed lookup, and a lowercase tag would be taken for an
            // HTML element, so the icon first goes into a capitalised constant. The amenity is
            // also the React key, so the list must hold no duplicates.
            const AmenityIcon = newHouseAmenityIcons[amenity]
            return <AmenityIcon key={amenity} width={24} height={24} aria-label={amenity} />
          })}
        </div>
      </Example>
      <Example name="GlowActionChip">
        <div style={{ display: 'grid', gridTemplateColumns: '1fr 1fr', gap: 8 }}>
          <GlowActionChip
            label="رفض"
            icon={CloseIcon}
            color="var(--error)"
            isOutlined
            onTap={() => showSuccessSnackBar('رفض')}
          />
          <GlowActionChip
            label="قبول"
            icon={CheckIcon}
            color="var(--success)"
            onTap={() => showSuccessSnackBar('قبول')}
          />
        </div>
      </Example>
    </>
  )
}

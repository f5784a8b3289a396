import FlagIcon from '~icons/ic/round-flag'
import PlaceIcon from '~icons/ic/round-location-on'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { countryProfileFor } from '../../../core/houses/countryProfiles.ts'
import { FormTextField } from '../parts/FormTextField.tsx'
import { Note } from '../parts/Note.tsx'
import { PlaceField } from '../parts/PlaceField.tsx'
import styles from './AddressSection.module.css'
import form from './form.module.css'
import type { StepProps } from './StepProps.ts'

/** The fields for the address of a property for sale. */
export const AddressSection = ({ draft, change }: StepProps) => (
  <SectionCard title="تفاصيل العنوان" icon={PlaceIcon}>
    <div className={form.fields}>
      <p className={styles.country}>
        <FlagIcon width={16} height={16} />
        {`البلد: ${draft.country}`}
        <small>{countryProfileFor(draft.country).currencyName}</small>
      </p>
      <PlaceField draft={draft} change={change} />
      <FormTextField draft={draft} change={change} name="address" label="العنوان" hint="شارع، حي..." />
      <Note color="var(--secondary)">
        {draft.country === 'الجزائر'
          ? 'الجزائر: يتم التحقق من الوضع القانوني والعقاري حسب القانون الجزائري'
          : 'إجراءات البيع تختلف حسب البلد — تأكد من استيفاء المتطلبات القانونية المحلية'}
      </Note>
    </div>
  </SectionCard>
)

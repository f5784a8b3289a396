import { useAtomValue } from 'jotai'
import CheckIcon from '~icons/ic/round-check-circle'
import MapIcon from '~icons/ic/round-map'
import StarIcon from '~icons/ic/round-star'
import { GradientText } from '../../../app/theme/GradientText.tsx'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { mapLocationAllowed } from '../../../core/plans/mapRights.ts'
import { planStateCell } from '../../../core/plans/PlanController.ts'
import { FadingRule } from '../parts/FadingRule.tsx'
import { Note } from '../parts/Note.tsx'
import { SummaryRow } from '../parts/SummaryRow.tsx'
import { PhotoImage } from '../photos/PhotoImage.tsx'
import styles from './ReviewStep.module.css'
import { reviewRows } from './reviewRows.ts'
import type { StepProps } from './StepProps.ts'

/** The last look at a listing before it goes online. */
export function ReviewStep({ draft }: Pick<StepProps, 'draft'>) {
  const isMapAllowed = mapLocationAllowed(useAtomValue(planStateCell))
  const { coverPhoto, latitude, listingType } = draft
  return (
    <div className={styles.page}>
      {isMapAllowed && latitude === null && (
        <Note color="var(--warning)" icon={MapIcon}>
          لم يتم تحديد الموقع بعد
        </Note>
      )}
      {!isMapAllowed && listingType === 'rent' && (
        <Note color="var(--warning)" icon={MapIcon}>
          لن يظهر بيتك على الخريطة. قم بالترقية لتفعيل الموقع.
        </Note>
      )}
      <section className={styles.ready}>
        <h3 className={styles.title}>
          <CheckIcon width={22} height={22} />
          <GradientText>جاهز للنشر</GradientText>
        </h3>
        <FadingRule from="var(--primary)" to="var(--secondary)" />
        <dl className={styles.rows}>
          {reviewRows(draft).map(([label, value]) => value && <SummaryRow key={label} label={label} value={value} />)}
        </dl>
      </section>
      {coverPhoto && (
        <SectionCard title="صورة الغلاف" icon={StarIcon} color="var(--gold)">
          <PhotoImage photo={coverPhoto} alt="صورة الغلاف" className={styles.cover} />
        </SectionCard>
      )}
      <Note color="var(--secondary)">النشر مجاني مع خطة الاشتراك الخاصة بك</Note>
    </div>
  )
}

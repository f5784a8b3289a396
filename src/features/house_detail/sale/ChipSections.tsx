import CheckIcon from '~icons/ic/round-check'
import CrossIcon from '~icons/ic/round-close'
import FolderIcon from '~icons/ic/round-folder'
import PlaceIcon from '~icons/ic/round-location-on'
import PlumbingIcon from '~icons/ic/round-plumbing'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { surroundingsOf, utilitiesOf } from '../../../core/houses/facilities.ts'
import type { House } from '../../../core/houses/House.ts'
import { papersOf } from '../../../core/houses/papersOf.ts'
import styles from './ChipSections.module.css'
import { type DetailChip, DetailChips } from './DetailChips.tsx'
import { saleLabels } from './saleLabels.ts'

export function UtilitiesSection({ house }: { house: House }) {
  const keys = utilitiesOf(house)
  if (!keys.length) return null
  const chips = keys.map((key) => ({ text: saleLabels.utility(key), icon: CheckIcon, color: 'var(--primary)' }))
  return (
    <SectionCard title="التجهيزات" icon={PlumbingIcon}>
      <DetailChips chips={chips} />
    </SectionCard>
  )
}

export function NearbyServicesSection({ house }: { house: House }) {
  const keys = surroundingsOf(house)
  if (!keys.length) return null
  const chips = keys.map((key) => ({ text: saleLabels.service(key), icon: PlaceIcon, color: 'var(--success)' }))
  return (
    <SectionCard title="الخدمات القريبة" icon={PlaceIcon} color="var(--success)">
      <DetailChips chips={chips} />
    </SectionCard>
  )
}

/** Also names the papers that are missing: a buyer asks for them. */
export function DocumentsSection({ house }: { house: House }) {
  const papers = papersOf(house)
  if (!papers.length) return null
  const chips = papers.map(({ key, isHeld }): DetailChip => {
    const text = saleLabels.document(key)
    return isHeld
      ? { text, icon: CheckIcon, color: 'var(--gold)' }
      : { text, icon: CrossIcon, color: 'var(--text-muted)', isFaint: true }
  })
  return (
    <SectionCard title="الوثائق" icon={FolderIcon} color="var(--gold)">
      <DetailChips chips={chips} />
      <p className={styles.note}>حسب تصريح المالك، ولم يتحقق منها التطبيق. اطلب رؤية الأصل قبل أن تدفع.</p>
    </SectionCard>
  )
}

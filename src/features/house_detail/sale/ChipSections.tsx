import CheckIcon from '~icons/ic/round-check'
import CrossIcon from '~icons/ic/round-close'
import FolderIcon from '~icons/ic/round-folder'
import PlaceIcon from '~icons/ic/round-location-on'
import PlumbingIcon from '~icons/ic/round-plumbing'
import VerifiedIcon from '~icons/ic/round-verified'
import { SectionCard } from '../../../app/cards/SectionCard.tsx'
import type { House } from '../../../core/records/House.ts'
import type { Row } from '../../../core/records/row.ts'
import { readFlag } from '../readFlag.ts'
import { type DetailChip, DetailChips } from './DetailChips.tsx'
import { saleLabels } from './saleLabels.ts'

const heldKeys = (flags: Row | null) => Object.keys(flags ?? {}).filter((key) => readFlag(flags?.[key]))

export function UtilitiesSection({ house }: { house: House }) {
  const keys = heldKeys(house.utilities)
  if (!keys.length) return null
  const chips = keys.map((key) => ({ text: saleLabels.utility(key), icon: CheckIcon, color: 'var(--primary)' }))
  return (
    <SectionCard title="التجهيزات" icon={PlumbingIcon}>
      <DetailChips chips={chips} />
    </SectionCard>
  )
}

export function NearbyServicesSection({ house }: { house: House }) {
  const keys = heldKeys(house.nearbyServices)
  if (!keys.length) return null
  const chips = keys.map((key) => ({ text: saleLabels.service(key), icon: PlaceIcon, color: 'var(--success)' }))
  return (
    <SectionCard title="الخدمات القريبة" icon={PlaceIcon} color="var(--success)">
      <DetailChips chips={chips} />
    </SectionCard>
  )
}

/** Also names the papers that are missing: a buyer asks for them. */
export function DocumentsSection({ house: { documents } }: { house: House }) {
  const keys = Object.keys(documents ?? {})
  if (!keys.length) return null
  const chips = keys.map((key): DetailChip => {
    const text = saleLabels.document(key)
    return readFlag(documents?.[key])
      ? { text, icon: VerifiedIcon, color: 'var(--gold)' }
      : { text, icon: CrossIcon, color: 'var(--text-muted)', isFaint: true }
  })
  return (
    <SectionCard title="الوثائق" icon={FolderIcon} color="var(--gold)">
      <DetailChips chips={chips} />
    </SectionCard>
  )
}

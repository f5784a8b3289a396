import BuildIcon from '~icons/ic/round-build'
import DocumentIcon from '~icons/ic/round-description'
import GavelIcon from '~icons/ic/round-gavel'
import HouseIcon from '~icons/ic/round-house'
import CityIcon from '~icons/ic/round-location-city'
import MapIcon from '~icons/ic/round-map'
import ShieldIcon from '~icons/ic/round-shield'
import WarningIcon from '~icons/ic/round-warning'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { House } from '../../../core/houses/House.ts'
import { legalStatusLabel } from '../../../core/houses/legalLabels.ts'
import { DetailLine } from './DetailLine.tsx'
import { saleLabels } from './saleLabels.ts'

export function DeedSection({ house: { legalStatus } }: { house: House }) {
  if (!legalStatus) return null
  return (
    <SectionCard title="الوضع القانوني" icon={GavelIcon} color="var(--gold)">
      <DetailLine icon={DocumentIcon} color="var(--gold)">
        {legalStatusLabel(legalStatus)}
      </DetailLine>
    </SectionCard>
  )
}

const conditionColors = new Map([
  ['new', 'var(--success)'],
  ['ready', 'var(--success)'],
  ['renovated', 'var(--primary)'],
  ['old', 'var(--warning)'],
  ['under_construction', 'var(--warning)'],
  ['incomplete', 'var(--error)'],
])

export function ConditionSection({ house: { propertyCondition } }: { house: House }) {
  if (!propertyCondition) return null
  const color = conditionColors.get(propertyCondition) ?? 'var(--text-secondary)'
  return (
    <SectionCard title="حالة العقار" icon={HouseIcon} color={color}>
      <DetailLine icon={BuildIcon} color={color}>
        {saleLabels.condition(propertyCondition)}
      </DetailLine>
    </SectionCard>
  )
}

export function UrbanStatusSection({ house: { urbanStatus } }: { house: House }) {
  if (!urbanStatus) return null
  return (
    <SectionCard title="التصنيف العمراني" icon={CityIcon}>
      <DetailLine icon={MapIcon} color="var(--primary)">
        {saleLabels.urbanStatus(urbanStatus)}
      </DetailLine>
    </SectionCard>
  )
}

export function RiskSection({ house: { riskStatus } }: { house: House }) {
  if (!riskStatus) return null
  const isSafe = riskStatus === 'no_dispute' || riskStatus === 'immediate_sale'
  const Icon = isSafe ? ShieldIcon : WarningIcon
  const color = isSafe ? 'var(--success)' : riskStatus === 'mortgaged' ? 'var(--warning)' : 'var(--error)'
  return (
    <SectionCard title="المخاطر" icon={Icon} color={color}>
      <DetailLine icon={Icon} color={color}>
        {saleLabels.risk(riskStatus)}
      </DetailLine>
    </SectionCard>
  )
}

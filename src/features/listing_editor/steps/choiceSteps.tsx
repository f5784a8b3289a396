import FolderIcon from '~icons/ic/round-folder'
import GavelIcon from '~icons/ic/round-gavel'
import ToolsIcon from '~icons/ic/round-handyman'
import HomeWorkIcon from '~icons/ic/round-home-work'
import LandscapeIcon from '~icons/ic/round-landscape'
import CityIcon from '~icons/ic/round-location-city'
import NearIcon from '~icons/ic/round-near-me'
import PlumbingIcon from '~icons/ic/round-plumbing'
import PowerIcon from '~icons/ic/round-power'
import ShieldIcon from '~icons/ic/round-shield'
import SwapIcon from '~icons/ic/round-swap-horiz'
import TerrainIcon from '~icons/ic/round-terrain'
import { SwitchRow } from '../parts/SwitchRow.tsx'
import { ChoiceStep, MultiChoiceStep } from './ChoiceStep.tsx'
import type { StepProps } from './StepProps.ts'
import { countryOptions, saleOptions } from './saleOptions.ts'

export const TransactionTypeStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="transactionType"
    title="نوع المعاملة"
    icon={SwapIcon}
    color="var(--primary)"
    options={saleOptions.transactionType}
  />
)

export const PropertyTypeStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="salePropertyType"
    title="نوع العقار"
    icon={HomeWorkIcon}
    color="var(--secondary)"
    options={countryOptions(step.draft.country).salePropertyType}
    hasChips
  />
)

export const LandTypeStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="landType"
    title="نوع الأرض"
    icon={LandscapeIcon}
    color="var(--success)"
    options={countryOptions(step.draft.country).landType}
    hasChips
  />
)

export const LegalStatusStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="legalStatus"
    title="الوضع القانوني"
    icon={GavelIcon}
    color="var(--gold)"
    options={countryOptions(step.draft.country).legalStatus}
  />
)

export const PropertyConditionStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="propertyCondition"
    title="حالة العقار"
    icon={ToolsIcon}
    color="var(--secondary)"
    options={saleOptions.propertyCondition}
  />
)

export const LandConditionStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="landCondition"
    title="حالة الأرض"
    icon={TerrainIcon}
    color="var(--success)"
    options={saleOptions.landCondition}
  >
    <SwitchRow
      label="قابلة للبناء فوراً"
      isOn={step.draft.buildableNow}
      onChange={(buildableNow) => step.change({ buildableNow })}
    />
  </ChoiceStep>
)

export const UrbanStatusStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="urbanStatus"
    title="الوضع العمراني"
    icon={CityIcon}
    color="var(--primary)"
    options={saleOptions.urbanStatus}
  />
)

export const RiskStatusStep = (step: StepProps) => (
  <ChoiceStep
    {...step}
    name="riskStatus"
    title="حالة المخاطر"
    icon={ShieldIcon}
    color="var(--warning)"
    options={saleOptions.riskStatus}
  />
)

export const UtilitiesStep = (step: StepProps) => (
  <MultiChoiceStep
    {...step}
    name="utilities"
    title="المرافق"
    icon={PowerIcon}
    color="var(--primary)"
    options={saleOptions.utilities}
  />
)

export const NearbyServicesStep = (step: StepProps) => (
  <MultiChoiceStep
    {...step}
    name="nearbyServices"
    title="الخدمات القريبة"
    icon={CityIcon}
    color="var(--success)"
    options={saleOptions.nearbyServices}
  />
)

export const LandInfrastructureStep = (step: StepProps) => (
  <MultiChoiceStep
    {...step}
    name="landInfrastructure"
    title="البنية التحتية"
    icon={PlumbingIcon}
    color="var(--primary)"
    options={countryOptions(step.draft.country).landInfrastructure}
  />
)

export const LandProximityStep = (step: StepProps) => (
  <MultiChoiceStep
    {...step}
    name="landProximity"
    title="القرب من"
    icon={NearIcon}
    color="var(--success)"
    options={saleOptions.landProximity}
  />
)

/** The owner only ticks the papers that he has: none is uploaded. */
export function DocumentsStep(step: StepProps) {
  const { propertyDocuments, landDocuments } = countryOptions(step.draft.country)
  return (
    <MultiChoiceStep
      {...step}
      name="documents"
      title="الوثائق (للعلم فقط)"
      icon={FolderIcon}
      color="var(--gold)"
      options={step.draft.listingType === 'land' ? landDocuments : propertyDocuments}
      note="هذه الوثائق لتعزيز مصداقية الإعلان فقط وليست رفع وثائق فعلية"
    />
  )
}

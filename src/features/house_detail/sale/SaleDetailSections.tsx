import type { House } from '../../../core/houses/House.ts'
import { DocumentsSection, NearbyServicesSection, UtilitiesSection } from './ChipSections.tsx'
import { CompletenessSection } from './CompletenessSection.tsx'
import { FinancingSection } from './FinancingSection.tsx'
import { LandSection } from './LandSection.tsx'
import { OwnershipSection } from './OwnershipSection.tsx'
import { SoldBanner } from './SoldBanner.tsx'
import { ConditionSection, DeedSection, RiskSection, UrbanStatusSection } from './StateSections.tsx'

/** The details of a property or plot for sale. Details that the owner has not given are left out. */
export function SaleDetailSections({ house }: { house: House }) {
  if (house.listingType === 'rent') return null
  return (
    <>
      <DeedSection house={house} />
      <OwnershipSection house={house} />
      <ConditionSection house={house} />
      <UrbanStatusSection house={house} />
      <RiskSection house={house} />
      <UtilitiesSection house={house} />
      <NearbyServicesSection house={house} />
      <DocumentsSection house={house} />
      <CompletenessSection house={house} />
      <FinancingSection house={house} />
      <LandSection house={house} />
      {house.isSold && <SoldBanner />}
    </>
  )
}

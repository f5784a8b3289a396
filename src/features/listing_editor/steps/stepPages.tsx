import type { ComponentType } from 'react'
import type { ListingType } from '../draft/ListingDraft.ts'
import { AmenitiesStep } from './AmenitiesStep.tsx'
import { CountryStep } from './CountryStep.tsx'
import {
  DocumentsStep,
  LandConditionStep,
  LandInfrastructureStep,
  LandProximityStep,
  LandTypeStep,
  LegalStatusStep,
  NearbyServicesStep,
  PropertyConditionStep,
  PropertyTypeStep,
  RiskStatusStep,
  TransactionTypeStep,
  UrbanStatusStep,
  UtilitiesStep,
} from './choiceSteps.tsx'
import { FinancialStep } from './FinancialStep.tsx'
import { LandDetailsStep } from './LandDetailsStep.tsx'
import { LocationStep } from './LocationStep.tsx'
import { OwnershipStep } from './OwnershipStep.tsx'
import { PhotosStep } from './PhotosStep.tsx'
import { PriceStep } from './PriceStep.tsx'
import { PropertyDetailsStep } from './PropertyDetailsStep.tsx'
import { RentDetailsStep } from './RentDetailsStep.tsx'
import { ReviewStep } from './ReviewStep.tsx'
import { SaleLocationStep } from './SaleLocationStep.tsx'
import { SalePriceStep } from './SalePriceStep.tsx'
import type { StepProps } from './StepProps.ts'
import { TitleStep } from './TitleStep.tsx'

type Pages = readonly ComponentType<StepProps>[]

const firstOfSale: Pages = [CountryStep, TransactionTypeStep]
const lastOfSale: Pages = [DocumentsStep, FinancialStep, SalePriceStep, PhotosStep, TitleStep, ReviewStep]

/** The pages of each kind of listing, in the order in which an owner fills them. */
export const stepPages: Readonly<Record<ListingType, Pages>> = {
  rent: [RentDetailsStep, LocationStep, AmenitiesStep, PriceStep, PhotosStep, ReviewStep],
  sell: [
    ...firstOfSale,
    ...[PropertyTypeStep, LegalStatusStep, OwnershipStep, PropertyConditionStep, SaleLocationStep],
    ...[PropertyDetailsStep, UtilitiesStep, NearbyServicesStep, UrbanStatusStep, RiskStatusStep],
    ...lastOfSale,
  ],
  land: [
    ...firstOfSale,
    ...[LandTypeStep, LegalStatusStep, OwnershipStep, LandConditionStep, SaleLocationStep],
    ...[LandDetailsStep, LandInfrastructureStep, LandProximityStep, UrbanStatusStep, RiskStatusStep],
    ...lastOfSale,
  ],
}

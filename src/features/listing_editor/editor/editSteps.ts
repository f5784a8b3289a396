import type { ComponentType } from 'react'
import type { EditStepProps } from './EditStepProps.ts'
import { LandFeaturesStep } from './LandFeaturesStep.tsx'
import { LocationStep } from './LocationStep.tsx'
import { PhotosAndPlanStep } from './PhotosAndPlanStep.tsx'
import { PropertyFeaturesStep } from './PropertyFeaturesStep.tsx'
import { RentBasicsStep } from './RentBasicsStep.tsx'
import { RentDetailsStep } from './RentDetailsStep.tsx'
import { SaleKindStep } from './SaleKindStep.tsx'
import { SaleMoneyStep } from './SaleMoneyStep.tsx'
import { SalePapersStep } from './SalePapersStep.tsx'
import { SaleTextsStep } from './SaleTextsStep.tsx'

interface EditStep {
  readonly title: string
  readonly Step: ComponentType<EditStepProps>
}

const photos: EditStep = { title: 'الصور والخطة', Step: PhotosAndPlanStep }
const texts: EditStep = { title: 'العنوان والوصف', Step: SaleTextsStep }
const lastOfSale: readonly EditStep[] = [
  { title: 'الموقع والوثائق', Step: SalePapersStep },
  { title: 'المالية والسعر', Step: SaleMoneyStep },
]

/** The pages of the editor for each kind of listing. */
export function editSteps(listingType: string): readonly EditStep[] {
  if (listingType === 'sell') {
    const kind = { title: 'نوع العقار', Step: SaleKindStep }
    return [photos, texts, kind, { title: 'المميزات والمرافق', Step: PropertyFeaturesStep }, ...lastOfSale]
  }
  if (listingType === 'land') {
    const kind = { title: 'نوع الأرض', Step: SaleKindStep }
    return [photos, texts, kind, { title: 'خصائص الأرض', Step: LandFeaturesStep }, ...lastOfSale]
  }
  return [
    photos,
    { title: 'المعلومات الأساسية', Step: RentBasicsStep },
    { title: 'التفاصيل', Step: RentDetailsStep },
    { title: 'الموقع', Step: LocationStep },
  ]
}

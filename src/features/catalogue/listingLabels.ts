import { legalStatusLabel } from '../../core/houses/legalLabels.ts'
import { labelFor, listingOptions } from '../../core/houses/listingOptions.ts'

/** This tab shows shorter names than other pages. The keys are the stored values. The filters offer the first ones. */
export const audienceLabels = { everyone: 'الجميع', families: 'عائلات', teens: 'شباب' }

const propertyTypeLabels = {
  villa: 'فيلا',
  house: 'منزل',
  apartment: 'شقة',
  duplex: 'دوبلكس',
  studio: 'ستوديو',
  building: 'عمارة',
  mixed_use: 'مختلط',
  triplex: 'تريبلكس',
  social_housing: 'سكن اجتماعي',
  development_housing: 'سكن تطويري',
  rural_housing: 'سكن ريفي',
}

const landTypeLabels = {
  construction: 'بناء',
  agricultural: 'زراعي',
  industrial: 'صناعي',
  commercial: 'تجاري',
  residential_plan: 'سكني',
  forest: 'غابي',
  unclassified: 'غير مصنف',
  investment: 'استثمار',
}

/** The legal statuses that the filter offers. */
const usualDeeds = ['titre_foncier', 'acte_enregistre', 'acte_notarie', 'acte_coutumier', 'possession_certificate']

const transactionTypeLabels = { sell: 'بيع', exchange: 'تبادل', transfer: 'تحويل', investment: 'استثمار' }

const first = (count: number, labels: Readonly<Record<string, string>>) =>
  Object.fromEntries(Object.entries(labels).slice(0, count))

/** The options of the filter sheet. */
export const offeredLabels = {
  propertyType: first(7, propertyTypeLabels),
  landType: first(5, landTypeLabels),
  legalStatus: Object.fromEntries(usualDeeds.map((deed) => [deed, legalStatusLabel(deed)])),
  transactionType: transactionTypeLabels,
}

export const audienceLabel = (value: string) => labelFor(value, audienceLabels)
export const propertyTypeLabel = (value: string) => labelFor(value, propertyTypeLabels, listingOptions.propertyType)
export const landTypeLabel = (value: string) => labelFor(value, landTypeLabels, listingOptions.landType)
export const transactionTypeLabel = (value: string) =>
  labelFor(value, transactionTypeLabels, listingOptions.transactionType)

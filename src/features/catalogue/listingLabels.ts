import { labelFor, listingOptions } from '../../core/houses/listingOptions.ts'

/** The short names of this tab, by what is stored; the first ones of each kind are also offered as filters. */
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

const legalStatusLabels = {
  titre_foncier: 'عقد ملكية',
  acte_enregistre: 'عقد مسجل',
  acte_notarie: 'عقد موثق',
  acte_coutumier: 'عرفي',
  possession_certificate: 'شهادة حيازة',
  acte_russo: 'عقد روسي',
  reputation_deed: 'سمعة',
  regularization: 'تحديد',
  unregistered: 'غير مسجل',
}

const ownershipTypeLabels = {
  individual: 'فردية',
  joint: 'مشتركة',
  inherited: 'إرث',
  shared: 'شياع',
  family: 'عائلية',
}

const transactionTypeLabels = { sell: 'بيع', exchange: 'تبادل', transfer: 'تحويل', investment: 'استثمار' }

const first = (count: number, labels: Readonly<Record<string, string>>) =>
  Object.fromEntries(Object.entries(labels).slice(0, count))

/** What the filter sheet offers of each kind. */
export const offeredLabels = {
  propertyType: first(7, propertyTypeLabels),
  landType: first(5, landTypeLabels),
  legalStatus: first(5, legalStatusLabels),
  transactionType: transactionTypeLabels,
}

export const audienceLabel = (value: string) => labelFor(value, audienceLabels)
export const propertyTypeLabel = (value: string) => labelFor(value, propertyTypeLabels, listingOptions.propertyType)
export const landTypeLabel = (value: string) => labelFor(value, landTypeLabels, listingOptions.landType)
export const legalStatusLabel = (value: string) => labelFor(value, legalStatusLabels, listingOptions.legalStatus)
export const ownershipTypeLabel = (value: string) => labelFor(value, ownershipTypeLabels, listingOptions.ownershipType)
export const transactionTypeLabel = (value: string) =>
  labelFor(value, transactionTypeLabels, listingOptions.transactionType)

import { labelFor, listingOptions } from './listingOptions.ts'

/** Legal statuses that only old listings have. */
const oldDeeds = {
  acte_prive: 'عقد عرفي',
  acte_rosse: 'عقد روسو',
  certificat_possession: 'شهادة الحيازة',
  acte_notoriete: 'عقد شهرة',
  en_cours_reglement: 'في طور التسوية',
  non_registre: 'غير مسجل',
  notarized_deed: 'عقد موثق',
  private_deed: 'عقد عرفي',
}

/** The usual deeds that cards and filters call otherwise than the owner's form. */
const deedsOnCards = {
  titre_foncier: 'عقد ملكية',
  acte_enregistre: 'عقد مسجل',
  possession_certificate: 'شهادة حيازة',
}

/** A legal status as its owner chose it. */
export const legalStatusName = (status: string): string => labelFor(status, oldDeeds, listingOptions.legalStatus)

/** A legal status on cards and filters. */
export const legalStatusLabel = (status: string): string =>
  labelFor(status, { ...oldDeeds, ...deedsOnCards }, listingOptions.legalStatus)

/** Whose a property is, as its owner chose it. */
export const ownershipTypeLabel = (type: string): string => labelFor(type, {}, listingOptions.ownershipType)

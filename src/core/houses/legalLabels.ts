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

/** The name of a legal status, by which its owner chose it. Buyers and banks ask for the deed by this name. */
export const legalStatusLabel = (status: string): string => labelFor(status, oldDeeds, listingOptions.legalStatus)

/** The name of a type of ownership, by which the owner chose it. */
export const ownershipTypeLabel = (type: string): string => labelFor(type, {}, listingOptions.ownershipType)

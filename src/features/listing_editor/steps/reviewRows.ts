import { currencySymbolFor, groupThousands } from '../../../core/houses/prices.ts'
import { readWholeNumber } from '../../../core/tools/readNumbers.ts'
import { ListingDraft } from '../draft/ListingDraft.ts'
import { placeOf } from '../record/placeOf.ts'
import { pricePerSquareMetre } from './pricePerSquareMetre.ts'

/** What a row tells, and its text; without one the row is left out. */
type Rows = readonly (readonly [label: string, value: string | undefined])[]

const guestTypes: Readonly<Record<string, string>> = { families: 'عائلات', teens: 'شباب', everyone: 'الجميع' }
const transactionTypes: Readonly<Record<string, string>> = { sell: 'بيع', exchange: 'مقايضة', transfer: 'تحويل' }
const doors: Readonly<Record<string, string | undefined>> = { single: undefined, corner: 'زاوية', premium: 'مميز' }

const unknown = 'غير محدد'

/** The listing once more, as its owner reads it before it goes online. */
export function reviewRows(draft: ListingDraft): Rows {
  if (draft.listingType === 'rent') return rentalRows(draft)
  return draft.listingType === 'sell' ? propertyRows(draft) : plotRows(draft)
}

const photosText = ({ coverPhoto, photos }: ListingDraft) =>
  coverPhoto ? `1 غلاف + ${photos.length} إضافية` : 'لا شيء'
const negotiable = ({ priceNegotiable }: ListingDraft) => (priceNegotiable ? ' (قابل للتفاوض)' : '')

function rentalRows(draft: ListingDraft): Rows {
  const { title, propertyType, rooms, baths, maxGuests, guestType, price, pricingMode } = draft
  const guests = `${baths} حمامات · ${maxGuests} عملاء`
  const cost = price && `${price} ${currencySymbolFor(draft.country)}/ليلة${negotiable(draft)}`
  return [
    ['اسم العقار', title || unknown],
    ['النوع', propertyType.charAt(0).toUpperCase() + propertyType.slice(1)],
    ['الولاية', placeOf(draft)],
    ListingDraft.isStudioOrRoom(draft) ? ['التفاصيل', guests] : ['الغرف', `${rooms} غرف · ${guests}`],
    ['نوع العملاء', guestTypes[guestType] ?? guestType],
    ['السعر', cost || unknown],
    ['نوع التسعير', pricingMode === 'noFees' ? 'بدون رسوم إضافية' : 'السعر + رسوم الإضافيين'],
    ['المرافق', `${draft.amenities.size} محدد`],
    ['الصور', photosText(draft)],
  ]
}

const saleRows = (draft: ListingDraft): Rows => [
  ['البلد', draft.country],
  ['نوع المعاملة', transactionTypes[draft.transactionType] ?? 'استثمار'],
]

function priceRow(draft: ListingDraft): Rows[number] {
  const price = groupThousands(readWholeNumber(draft.price) ?? 0)
  return ['السعر', `${price} ${currencySymbolFor(draft.country)}${negotiable(draft)}`]
}

const lastRows = (draft: ListingDraft): Rows => [
  ['الوثائق', `${ListingDraft.documentsOf(draft).size} محدد`],
  ['الصور', photosText(draft)],
]

const ownershipText = ({ ownershipType }: ListingDraft) => (ownershipType === 'joint' ? 'شيوع' : ownershipType)

function propertyRows(draft: ListingDraft): Rows {
  const { facadeType } = draft
  const isJoint = draft.ownershipType === 'joint'
  return [
    ...saleRows(draft),
    ['نوع العقار', draft.salePropertyType],
    ['الوضع القانوني', draft.legalStatus],
    ['الملكية', ownershipText(draft)],
    ['عدد الشركاء', isJoint ? draft.partnersCount : undefined],
    ['نسبة الملكية', isJoint ? `${draft.ownershipShare}%` : undefined],
    ['حالة العقار', draft.propertyCondition],
    ['الولاية', placeOf(draft)],
    ['المساحة', `${draft.area} م²`],
    ['عدد الواجهات', draft.facadesCount || undefined],
    ['موقع الباب', facadeType in doors ? doors[facadeType] : facadeType],
    priceRow(draft),
    ...lastRows(draft),
  ]
}

function plotRows(draft: ListingDraft): Rows {
  const perMetre = pricePerSquareMetre(draft.price, draft.area)
  return [
    ...saleRows(draft),
    ['نوع الأرض', draft.landType],
    ['الوضع القانوني', draft.legalStatus],
    ['الملكية', ownershipText(draft)],
    ['حالة الأرض', draft.landCondition],
    ['الولاية', placeOf(draft)],
    ['المساحة', `${draft.area} م²`],
    ['عدد الواجهات', draft.landFacadesCount || undefined],
    ['أرض زاوية', draft.cornerLand ? 'نعم' : undefined],
    ['منافذ طريق', draft.roadAccessCount || undefined],
    ['الشكل', draft.landShape],
    ['الميل', draft.landSlope],
    priceRow(draft),
    [
      'السعر/م²',
      perMetre === undefined ? undefined : `${groupThousands(perMetre)} ${currencySymbolFor(draft.country)}`,
    ],
    ...lastRows(draft),
  ]
}

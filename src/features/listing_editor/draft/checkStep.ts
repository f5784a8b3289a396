import { readNumber, readWholeNumber } from '../../../core/tools/readNumbers.ts'
import { placeOf } from '../record/placeOf.ts'
import { ListingDraft } from './ListingDraft.ts'
import { locationStep, stepTitles } from './steps.ts'

type Check = readonly [isMet: boolean, message: string]

const isWhole = (text: string) => readWholeNumber(text) !== undefined
const isPositive = (text: string) => (readWholeNumber(text) ?? 0) > 0
const isFilled = (text: string) => text.trim() !== ''

const refusesToTell = 'لا أريد الإجابة'

/** What a step lacks before the owner may go on, as he reads it; nothing when it is complete. */
export function checkStep(draft: ListingDraft, step: number, isMapAllowed: boolean): string | undefined {
  if (!draft.typeChosen) return 'يرجى اختيار نوع الإعلان أولاً'
  const checks = draft.listingType === 'rent' ? rentChecks(draft, step) : saleChecks(draft, step, isMapAllowed)
  return checks.find(([isMet]) => !isMet)?.[1]
}

/** The first thing that the whole draft lacks. */
export function checkDraft(draft: ListingDraft, isMapAllowed: boolean): string | undefined {
  for (const step of stepTitles(draft).keys()) {
    if (step === locationStep(draft.listingType) && !isMapAllowed) continue
    const message = checkStep(draft, step, isMapAllowed)
    if (message) return message
  }
  return undefined
}

const hasPlace = (draft: ListingDraft): Check => [placeOf(draft) !== '', 'يرجى اختيار الولاية أو إدخال المدينة']
const hasPrice = ({ price }: ListingDraft): Check => [isPositive(price), 'يرجى إدخال سعر صحيح أكبر من 0']
const hasCover = ({ coverPhoto }: ListingDraft): Check => [!!coverPhoto, 'يرجى إضافة صورة غلاف أولاً']
const hasRooms = (draft: ListingDraft): Check => [
  ListingDraft.isStudioOrRoom(draft) || isWhole(draft.rooms),
  'يرجى إدخال عدد الغرف',
]

function rentChecks(draft: ListingDraft, step: number): readonly Check[] {
  switch (step) {
    case 0:
      return [
        [isFilled(draft.title), 'يرجى إدخال اسم العقار'],
        hasRooms(draft),
        [ListingDraft.isStudioOrRoom(draft) || isWhole(draft.bedrooms), 'يرجى إدخال عدد غرف النوم'],
        [isWhole(draft.baths), 'يرجى إدخال عدد الحمامات'],
        [isWhole(draft.maxGuests), 'يرجى إدخال الحد الأقصى للعملاء'],
        hasPlace(draft),
      ]
    case 3:
      return [hasPrice(draft)]
    case 4:
      return [hasCover(draft)]
    default:
      return []
  }
}

function saleChecks(draft: ListingDraft, step: number, isMapAllowed: boolean): readonly Check[] {
  const isLand = draft.listingType === 'land'
  const tellsPartners = draft.ownershipType === 'joint' && !draft.ownershipUndisclosed
  switch (step) {
    case 0:
      return [[draft.country !== '', 'يرجى اختيار البلد']]
    case 1:
      return [[draft.transactionType !== '', 'يرجى اختيار نوع المعاملة']]
    case 2:
      return [[isLand || draft.salePropertyType !== '', 'يرجى اختيار نوع العقار']]
    case 3:
      return [[isLand || draft.legalStatus !== '', 'يرجى اختيار الوضع القانوني']]
    case 4:
      return [
        [draft.ownershipType !== '', 'يرجى اختيار نوع الملكية'],
        [!tellsPartners || isWhole(draft.partnersCount), `يرجى إدخال عدد الشركاء أو اضغط "${refusesToTell}"`],
        [
          !tellsPartners || readNumber(draft.ownershipShare) !== undefined,
          `يرجى إدخال نسبة الملكية أو اضغط "${refusesToTell}"`,
        ],
      ]
    case 6:
      return [hasPlace(draft)]
    case 7:
      return isLand
        ? [[isPositive(draft.area), 'يرجى إدخال مساحة الأرض']]
        : [hasRooms(draft), [isPositive(draft.area), 'يرجى إدخال مساحة العقار']]
    case 14:
      return [hasPrice(draft)]
    case 15:
      return [hasCover(draft)]
    case 16:
      // Without a place on the map the address is asked for here.
      return [[isFilled(draft.title), 'يرجى إدخال عنوان الإعلان'], ...(isMapAllowed ? [] : [hasPlace(draft)])]
    default:
      return []
  }
}

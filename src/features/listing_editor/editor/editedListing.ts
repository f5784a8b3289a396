import type { Row } from '../../../core/backend/row.ts'
import type { House } from '../../../core/houses/House.ts'
import { listingOptions } from '../../../core/houses/listingOptions.ts'
import { planOfListing } from '../../../core/plans/mapRights.ts'
import type { OwnerPlan } from '../../../core/plans/quotas.ts'
import { readNumber, readWholeNumber } from '../../../core/tools/readNumbers.ts'
import { snakeCase } from '../../../core/tools/snakeCase.ts'
import { usualGuests } from '../draft/listingOfDraft.ts'
import { documentFlags } from '../record/documentFlags.ts'
import { chosenFlags } from '../record/flags.ts'
import { listingTrustScore } from '../record/listingTrustScore.ts'
import { placeOf } from '../record/placeOf.ts'
import { changedFields, type EditForm, formOf } from './EditForm.ts'

type Name = keyof EditForm
type Writer = (form: EditForm, house: House, filled: EditForm) => Partial<House>

/** What cannot be read leaves what is stored. */
const count = (text: string, stored: number) => readWholeNumber(text) ?? stored
const countOrNone = (text: string) => readWholeNumber(text) ?? null

/** The amenities with what was ticked or unticked among some options; all others stay as they are. */
function withTicked(amenities: readonly string[], before: ReadonlySet<string>, now: ReadonlySet<string>): string[] {
  const kept = amenities.filter((held) => !before.has(held) || now.has(held))
  return [...kept, ...[...now].filter((value) => !before.has(value) && !kept.includes(value))]
}

/** A feature that searches and the house's page find among the amenities. */
function withFeature(house: House, feature: string, isThere: boolean): string[] {
  const others = house.amenities.filter((held) => held !== feature)
  return isThere ? [...others, feature] : others
}

function flagsAfter(flags: Row | null, before: ReadonlySet<string>, now: ReadonlySet<string>): Row {
  return { ...flags, ...Object.fromEntries([...before, ...now].map((key) => [key, now.has(key)])) }
}

const ofPlots: readonly string[] = [
  ...Object.values(listingOptions.landUtilities),
  ...Object.values(listingOptions.landProximity),
]

/** A plot's facilities stand in two lists of flags, and together among its amenities, where water may be both. */
const facilities: Writer = ({ utilities, nearbyServices }, house, filled) => {
  if (house.listingType === 'land') {
    const others = house.amenities.filter((amenity) => !ofPlots.includes(amenity))
    return {
      utilities: chosenFlags(utilities),
      nearbyServices: chosenFlags(nearbyServices),
      amenities: [...others, ...utilities, ...nearbyServices],
    }
  }
  const before = new Set([...filled.utilities, ...filled.nearbyServices])
  return {
    utilities: flagsAfter(house.utilities, filled.utilities, utilities),
    nearbyServices: flagsAfter(house.nearbyServices, filled.nearbyServices, nearbyServices),
    amenities: withTicked(house.amenities, before, new Set([...utilities, ...nearbyServices])),
  }
}

const documents: Writer = (form, house, filled) => {
  const flags = documentFlags(form.documents)
  // Old listings spell their flags otherwise.
  const others = Object.entries(house.documents ?? {}).filter(
    ([key]) => !Object.keys(flags).some((flag) => snakeCase(flag) === snakeCase(key)),
  )
  return {
    documents: { ...Object.fromEntries(others), ...flags },
    amenities: withTicked(house.amenities, filled.documents, form.documents),
  }
}

const coOwnership: Writer = (form, house) => {
  if (form.ownershipType === 'individual') return { coOwnership: null }
  const told = {
    partners: readWholeNumber(form.partnersCount),
    percentage: readNumber(form.ownershipShare),
    allAgree: form.allOwnersAgree,
    hasDivision: form.hasDivision,
  }
  return { coOwnership: { ...house.coOwnership, ...told } }
}

const prices: Writer = ({ pricingMode, extraCharge, extraPeopleAfter }, house) => {
  if (pricingMode === 'noFees') return { pricingMode, extraCharge: 0, extraPeopleAfter: 0 }
  return {
    pricingMode,
    extraCharge: count(extraCharge, house.extraCharge),
    extraPeopleAfter: count(extraPeopleAfter, house.extraPeopleAfter || usualGuests),
  }
}

const location: Writer = ({ latitude, longitude }, house) => {
  const isFirst = house.lat === 0 && house.lng === 0
  return { lat: latitude ?? 0, lng: longitude ?? 0, ...(isFirst && { showOnMap: true }) }
}

const feature =
  (name: Name, amenity: string, column?: keyof House): Writer =>
  (form, house) => ({
    amenities: withFeature(house, amenity, form[name] === true),
    ...(column && { [column]: form[name] }),
  })

/** What is written when one of these fields was changed. Later ones see what earlier ones have written. */
const writers: readonly (readonly [names: readonly Name[], write: Writer])[] = [
  [['title'], ({ title }) => ({ title })],
  [['description'], ({ description }) => ({ description })],
  [['phone'], ({ phone }) => ({ phone: phone.trim() || null })],
  [['price'], ({ price }, house) => ({ price: count(price, house.price) })],
  [['priceNegotiable'], ({ priceNegotiable }) => ({ priceNegotiable })],
  [['country', 'wilaya', 'city'], (form) => ({ country: form.country, wilaya: placeOf(form) })],
  [['address'], ({ address }) => ({ address })],
  [['distance', 'distanceAuto'], ({ distance, distanceAuto }) => ({ distance: distance.trim(), distanceAuto })],
  [['latitude', 'longitude'], location],

  [['propertyType'], ({ propertyType }) => ({ propertyType })],
  [['rooms'], ({ rooms }, house) => ({ rooms: count(rooms, house.rooms) })],
  [['bedrooms'], ({ bedrooms }, house) => ({ bedrooms: count(bedrooms, house.bedrooms) })],
  [
    ['bathrooms'],
    ({ bathrooms }, house) => ({
      baths: count(bathrooms, house.baths),
      bathrooms: count(bathrooms, house.bathrooms),
    }),
  ],
  [['kitchens'], ({ kitchens }, house) => ({ kitchens: count(kitchens, house.kitchens) })],
  [['livingRooms'], ({ livingRooms }, house) => ({ livingRooms: count(livingRooms, house.livingRooms) })],
  [['maxGuests'], ({ maxGuests }, house) => ({ maxGuests: count(maxGuests, house.maxGuests) })],
  [['minimumStay'], ({ minimumStay }, house) => ({ minimumStayDays: count(minimumStay, house.minimumStayDays) })],
  [['yearlyRent'], ({ yearlyRent }) => ({ yearlyRentAvailable: yearlyRent })],
  [['rentalRules'], ({ rentalRules }) => ({ rentalRules })],
  [['guestType'], ({ guestType }) => ({ guestType, familyOnly: guestType === 'families' })],
  [
    ['amenities'],
    ({ amenities }, house, filled) => ({ amenities: withTicked(house.amenities, filled.amenities, amenities) }),
  ],
  [['pricingMode', 'extraCharge', 'extraPeopleAfter'], prices],

  [['transactionType'], ({ transactionType }) => ({ transactionType })],
  [['salePropertyType'], ({ salePropertyType: type }) => ({ propertyTypeSell: type, propertyType: type })],
  [['landType'], ({ landType }) => ({ landType, propertyType: landType })],
  [['legalStatus'], ({ legalStatus }) => ({ legalStatus })],
  [['ownershipType'], ({ ownershipType }) => ({ ownershipType })],
  [['ownershipType', 'partnersCount', 'ownershipShare', 'allOwnersAgree', 'hasDivision'], coOwnership],
  [['propertyCondition'], ({ propertyCondition }) => ({ propertyCondition })],
  [['urbanStatus'], ({ urbanStatus }) => ({ urbanStatus })],
  [['riskStatus'], ({ riskStatus }) => ({ riskStatus })],
  [['documents'], documents],
  [['utilities', 'nearbyServices'], facilities],
  [['area'], ({ area }) => ({ areaSqm: countOrNone(area) })],
  [['frontage'], ({ frontage }) => ({ frontageM: readNumber(frontage) ?? null })],
  [['floors'], ({ floors }) => ({ floorsCount: countOrNone(floors) })],
  [['saleBaths'], ({ saleBaths }, house) => ({ baths: count(saleBaths, house.baths) })],
  [['facadesCount'], ({ facadesCount }) => ({ numberOfFacades: countOrNone(facadesCount) })],
  [['facadeType'], ({ facadeType }) => ({ facadeType })],
  [['roadAccessCount'], ({ roadAccessCount }) => ({ roadAccessCount: countOrNone(roadAccessCount) })],
  [['cornerLand'], ({ cornerLand }) => ({ cornerLand })],
  [['landShape'], ({ landShape }) => ({ landShape })],
  [['landSlope'], ({ landSlope }) => ({ landSlope })],
  [['soilType'], ({ soilType }) => ({ soilType: soilType.trim() || null })],
  [['hasGarden'], feature('hasGarden', 'garden', 'hasGarden')],
  [['hasGarage'], feature('hasGarage', 'garage', 'hasGarage')],
  [['hasBalcony'], feature('hasBalcony', 'balcony', 'hasBalcony')],
  [['hasPool'], feature('hasPool', 'pool')],
  [['hasElevator'], feature('hasElevator', 'elevator')],
  [['buildableNow'], feature('buildableNow', 'buildable_immediately')],
  [['bankLoan'], feature('bankLoan', 'bank_loan', 'bankLoanEligible')],
  [['installment'], feature('installment', 'installment', 'installmentAvailable')],
  [['subdividable'], feature('subdividable', 'subdividable', 'subdividable')],
]

/**
 * The listing as its owner has changed it. A field that reads as it was filled keeps what is stored, so that only what
 * he changed is sent, and nothing of what his other phone has written meanwhile. Photos are another matter.
 */
export function editedListing(loaded: House, form: EditForm, owner: OwnerPlan): House {
  const filled = formOf(loaded)
  const changed = changedFields(filled, form)
  let house = loaded
  for (const [names, write] of writers) {
    if (names.some((name) => changed.has(name))) house = { ...house, ...write(form, house, filled) }
  }
  if (changed.has('ownerPlanName')) {
    const { ownerPlanName } = form
    const showOnMap = owner.freeMode || planOfListing(owner, ownerPlanName).appearsOnMap
    house = { ...house, ownerPlanName, showOnMap }
  }
  const score = listingTrustScore(house)
  return score === listingTrustScore(loaded) ? house : { ...house, listingTrustScore: score }
}

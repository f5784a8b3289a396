import { House } from '../../../core/houses/House.ts'
import { listingOptions } from '../../../core/houses/listingOptions.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import type { OwnerPlan } from '../../../core/plans/quotas.ts'
import { freePlanIn } from '../../../core/plans/resolvePlanByName.ts'
import { readNumber, readWholeNumber } from '../../../core/tools/readNumbers.ts'
import { documentFlags } from '../record/documentFlags.ts'
import { chosenFlags, flagsOf } from '../record/flags.ts'
import { listingTrustScore } from '../record/listingTrustScore.ts'
import { placeOf } from '../record/placeOf.ts'
import { ListingDraft } from './ListingDraft.ts'

const count = (text: string, missing = 0) => readWholeNumber(text) ?? missing
const countOrNone = (text: string) => readWholeNumber(text) ?? null

interface Publishing {
  readonly user: AppUser
  readonly owner: OwnerPlan
  /** Under the plan that the owner pays for, rather than the free one. */
  readonly isPaid: boolean
}

/** The listing as it is stored. What its plan gives it besides the map the backend adds by itself. */
export function listingOfDraft(draft: ListingDraft, { user, owner, isPaid }: Publishing): House {
  const { listingType, country, title, phone, address, description, priceNegotiable } = draft
  const { freeMode, currentPlan, plans } = owner
  const isOnMap = (currentPlan?.appearsOnMap ?? isPaid) || (!isPaid && freePlanIn(plans).appearsOnMap)
  const showOnMap = freeMode || isOnMap
  const url = (photo: { id: string }) => draft.photoUrls[photo.id] ?? []
  const house: House = {
    ...House.fromJson({}),
    id: draft.id,
    ownerId: user.id,
    ownerName: user.name,
    responseTime: 'Today',
    ownerPlanName: isPaid ? (currentPlan?.name ?? null) : 'Free',
    listingType,
    title: title.trim(),
    description: description.trim(),
    phone: phone.trim() || null,
    country,
    wilaya: placeOf(draft),
    address: address.trim(),
    showOnMap,
    lat: (showOnMap && draft.latitude) || 0,
    lng: (showOnMap && draft.longitude) || 0,
    distance: draft.distanceText.trim(),
    distanceAuto: draft.distanceAuto,
    price: count(draft.price),
    priceNegotiable,
    coverImageUrl: draft.coverPhoto && (draft.photoUrls[draft.coverPhoto.id] ?? null),
    imageUrls: draft.photos.flatMap(url),
    ...(listingType === 'rent'
      ? rentalOf(draft)
      : { ...saleOf(draft), ...(listingType === 'land' ? plotOf : propertyOf)(draft) }),
  }
  return { ...house, listingTrustScore: listingTrustScore(house) }
}

function rentalOf(draft: ListingDraft): Partial<House> {
  const { guestType, pricingMode } = draft
  const isOneRoom = ListingDraft.isStudioOrRoom(draft)
  const hasFees = pricingMode !== 'noFees'
  return {
    propertyType: draft.propertyType,
    rooms: isOneRoom ? 1 : count(draft.rooms),
    bedrooms: isOneRoom ? 1 : count(draft.bedrooms),
    kitchens: isOneRoom ? 1 : count(draft.kitchens),
    livingRooms: isOneRoom ? 0 : count(draft.livingRooms),
    baths: count(draft.baths),
    bathrooms: count(draft.baths),
    minimumStayDays: count(draft.minimumStay, 1),
    yearlyRentAvailable: draft.yearlyRent,
    maxGuests: count(draft.maxGuests),
    guestType,
    familyOnly: guestType === 'families',
    amenities: [...draft.amenities],
    pricingMode,
    extraPeopleAfter: hasFees ? count(draft.extraPeopleAfter, usualGuests) : 0,
    extraCharge: hasFees ? count(draft.extraCharge) : 0,
    rentalRules: draft.rentalRules.trim(),
  }
}

/** So many guests pay no more than the night where the owner names no other number. */
export const usualGuests = 5

/** What a property and a plot have in common. */
function saleOf(draft: ListingDraft): Partial<House> {
  const { ownershipType } = draft
  return {
    isForSale: true,
    minimumStayDays: 0,
    maxGuests: 0,
    pricingMode: 'fixed',
    transactionType: draft.transactionType,
    legalStatus: draft.legalStatus,
    ownershipType,
    coOwnership:
      ownershipType === 'joint'
        ? {
            partners: count(draft.partnersCount, 2),
            percentage: readNumber(draft.ownershipShare) ?? 50,
            type: draft.coOwnershipType,
            allAgree: draft.allOwnersAgree,
            hasDivision: draft.hasDivision,
          }
        : null,
    urbanStatus: draft.urbanStatus,
    riskStatus: draft.riskStatus,
    documents: documentFlags(ListingDraft.documentsOf(draft)),
    bankLoanEligible: draft.bankLoan,
    areaSqm: countOrNone(draft.area),
    frontageM: readNumber(draft.frontage) ?? null,
  }
}

const named = (features: Readonly<Record<string, boolean>>) => Object.keys(features).filter((name) => features[name])

function propertyOf(draft: ListingDraft): Partial<House> {
  const { salePropertyType, utilities, nearbyServices, hasGarden, hasGarage, hasBalcony } = draft
  const { hasPool, hasElevator, bankLoan, installment } = draft
  return {
    propertyType: salePropertyType,
    propertyTypeSell: salePropertyType,
    rooms: ListingDraft.isStudioOrRoom(draft) ? 1 : count(draft.rooms),
    baths: count(draft.saleBaths),
    propertyCondition: draft.propertyCondition,
    floorsCount: countOrNone(draft.floors),
    numberOfFacades: countOrNone(draft.facadesCount),
    facadeType: draft.facadeType,
    hasGarden,
    hasGarage,
    hasBalcony,
    installmentAvailable: installment,
    utilities: flagsOf(Object.values(listingOptions.utilities), utilities),
    nearbyServices: flagsOf(Object.values(listingOptions.nearbyServices), nearbyServices),
    amenities: [
      ...[...utilities, ...nearbyServices, ...ListingDraft.documentsOf(draft)],
      ...named({ garden: hasGarden, garage: hasGarage, balcony: hasBalcony, pool: hasPool, elevator: hasElevator }),
      ...named({ bank_loan: bankLoan, installment }),
    ],
  }
}

function plotOf(draft: ListingDraft): Partial<House> {
  const { landType, landInfrastructure, landProximity, bankLoan, buildableNow, subdividable } = draft
  return {
    propertyType: landType,
    landType,
    propertyCondition: draft.landCondition,
    numberOfFacades: countOrNone(draft.landFacadesCount),
    roadAccessCount: countOrNone(draft.roadAccessCount),
    cornerLand: draft.cornerLand,
    landShape: draft.landShape,
    landSlope: draft.landSlope,
    soilType: draft.soilType.trim() || null,
    subdividable,
    utilities: chosenFlags(landInfrastructure),
    nearbyServices: chosenFlags(landProximity),
    amenities: [
      ...[...ListingDraft.documentsOf(draft), ...landInfrastructure, ...landProximity],
      ...named({ bank_loan: bankLoan, buildable_immediately: buildableNow, subdividable }),
    ],
  }
}

import { isRow, type Row, real, realOrNone, row, text, textOrNone, texts, whole, wholeOrNone } from '../backend/row.ts'
import { snakeCase } from '../tools/snakeCase.ts'
import { parseBoolValue, parseDateTimeValue } from '../tools/values.ts'

const textOr = (missing: string) => (value: unknown) => text(value, missing)
const wholeOr = (missing: number) => (value: unknown) => whole(value, missing)
const no = (value: unknown) => parseBoolValue(value, false)
const yes = (value: unknown) => parseBoolValue(value, true)
const date = parseDateTimeValue
const rowOrNone = (value: unknown): Row | null => (value == null ? null : row(value))

/**
 * Every field of a listing with its reader, in the order of the table's columns. The record's type, its reader and its
 * writers follow from this table; the column of `propertyType` is `property_type`.
 */
const fields = {
  /** Empty until the listing is stored. */
  id: textOr(''),
  title: textOr(''),
  /** The kind of building of a rental. */
  propertyType: textOr('apartment'),
  wilaya: textOr(''),
  /** In the currency of `country`: for a night, or for the whole property if it is for sale. */
  price: wholeOr(0),
  rooms: wholeOr(0),
  baths: wholeOr(0),
  bedrooms: wholeOr(0),
  bathrooms: wholeOr(0),
  kitchens: wholeOr(0),
  livingRooms: wholeOr(0),
  minimumStayDays: wholeOr(1),
  yearlyRentAvailable: no,
  callsCount: wholeOrNone,
  phone: textOrNone,
  maxGuests: wholeOr(1),
  /** available, booked, maintenance or hidden. */
  status: textOr('available'),
  featured: no,
  views: wholeOr(0),
  amenities: texts,
  /** Decimal degrees; 0 and 0 mean that the listing has no place on the map. */
  lat: (value: unknown) => real(value),
  lng: (value: unknown) => real(value),
  ownerId: textOr(''),
  ownerName: textOr(''),
  ownerOnline: no,
  responseTime: textOr('Within an hour'),
  /** Metres to the beach, written in digits. */
  distance: textOr(''),
  address: textOr(''),
  description: textOr(''),
  familyOnly: no,
  /** everyone, families or teens. */
  guestType: textOr('everyone'),
  /** noFees, perExtraPerson or fixed. */
  pricingMode: textOr('noFees'),
  /** Each guest beyond this number costs `extraCharge`. */
  extraPeopleAfter: wholeOr(0),
  extraCharge: wholeOr(0),
  priceNegotiable: no,
  showOnMap: yes,
  isVIP: no,
  isForSale: no,
  isTrusted: no,
  /** The distance to the beach was computed, not typed. */
  distanceAuto: no,
  rentalRules: textOr(''),
  rating: (value: unknown) => real(value),
  ratingCount: wholeOr(0),
  customPrice: wholeOrNone,
  imageUrls: texts,
  /** Not among `imageUrls`. */
  coverImageUrl: textOrNone,
  planExpiresAt: date,
  frozenAt: date,
  archivedAt: date,
  /** Disabled for so long that it will soon be deleted. */
  qualityReduced: no,
  repostCooldownUntil: date,
  maxCoverPics: wholeOr(1),
  maxHousePics: wholeOr(5),
  ownerPlanName: textOrNone,
  /** Higher ones come first in every list. */
  boostScore: wholeOr(0),
  /** Clients see only enabled listings. */
  isEnabled: yes,
  disabledAt: date,
  /** manual or plan_restriction. */
  disabledReason: textOrNone,
  /** rent, sell or land. */
  listingType: textOr('rent'),
  /** Of a sale: sell, exchange, sell_exchange, transfer or investment. */
  transactionType: textOrNone,
  propertyTypeSell: textOrNone,
  landType: textOrNone,
  legalStatus: textOrNone,
  ownershipType: textOrNone,
  coOwnership: rowOrNone,
  propertyCondition: textOrNone,
  urbanStatus: textOrNone,
  riskStatus: textOrNone,
  documents: rowOrNone,
  bankLoanEligible: no,
  installmentAvailable: no,
  /** How complete a sale listing is. */
  listingTrustScore: wholeOr(0),
  isSold: no,
  soldAt: date,
  areaSqm: wholeOrNone,
  frontageM: realOrNone,
  floorsCount: wholeOrNone,
  hasGarden: no,
  hasGarage: no,
  hasBalcony: no,
  nearbyServices: rowOrNone,
  utilities: rowOrNone,
  soilType: textOrNone,
  landShape: textOrNone,
  landSlope: textOrNone,
  subdividable: no,
  numberOfFacades: wholeOrNone,
  facadeType: textOrNone,
  cornerLand: no,
  roadAccessCount: wholeOrNone,
  country: textOr('الجزائر'),
}

type Fields = typeof fields

/** One listing: a house or flat for rent, a property for sale or exchange, or a plot of land. */
export type House = { readonly [Name in keyof Fields]: ReturnType<Fields[Name]> }

/** The device's copy holds each field under its column and under its own name. These fields are the exceptions. */
const namesOnDevice: { readonly [Name in keyof House]?: readonly string[] } = {
  maxGuests: ['max_guests', 'maxClients'],
  ownerId: ['owner_id', 'renterId'],
  ownerName: ['owner_name', 'renterName'],
  ownerOnline: ['owner_online', 'renterOnline'],
  ownerPlanName: ['owner_plan_name', 'renterPlanName'],
  guestType: ['guest_type', 'clientType'],
  boostScore: ['boostScore', 'boost_score'],
  responseTime: ['response_time'],
  extraPeopleAfter: ['extra_people_after'],
  qualityReduced: ['quality_reduced'],
  maxCoverPics: ['max_cover_pics'],
  maxHousePics: ['max_house_pics'],
  planExpiresAt: ['plan_expires_at'],
  frozenAt: ['frozen_at'],
  archivedAt: ['archived_at'],
  repostCooldownUntil: ['repost_cooldown_until'],
  disabledAt: ['disabled_at'],
  soldAt: ['sold_at'],
}

const names = Object.keys(fields) as (keyof House)[]
const columns = names.map((name) => ({
  name,
  column: snakeCase(name),
  read: fields[name],
  onDevice: namesOnDevice[name] ?? [...new Set([snakeCase(name), name])],
}))

const written = (value: unknown) => (value instanceof Date ? value.toISOString() : value)

export const House = {
  /** Reads a row of the table, whole or in part, and the device's copy. Missing values get their defaults. */
  fromJson(row: Row): House {
    const values: Row = {}
    for (const { name, column, read } of columns) values[name] = read(row[column] ?? row[name])
    if (isRow(row.location)) {
      values.lat = real(row.location.lat) || values.lat
      values.lng = real(row.location.lng) || values.lng
    }
    // Older listings say "families" here, but don't have the flag.
    if (values.guestType === 'families') values.familyOnly = true
    return values as House
  },

  /** The copy that the device keeps. */
  toJson(house: House): Row {
    const copy: Row = {}
    for (const { name, onDevice } of columns) for (const key of onDevice) copy[key] = written(house[name])
    return copy
  },

  /** Every column but the id, as a new listing is stored. */
  toRow(house: House): Row {
    const { id, ...row } = Object.fromEntries(columns.map(({ name, column }) => [column, written(house[name])]))
    return row
  },

  /** The held record, with the values that a request for these columns has brought. */
  withColumns(held: House, read: House, readColumns: ReadonlySet<string>): House {
    const values = columns.map(({ name, column }) => [name, (readColumns.has(column) ? read : held)[name]])
    return Object.fromEntries(values)
  },

  /** The columns in which two records differ: what an update sends. */
  changes(from: House, to: House): Row {
    const before = House.toRow(from)
    const changed = Object.entries(House.toRow(to)).filter(
      ([column, value]) => JSON.stringify(value) !== JSON.stringify(before[column]),
    )
    return Object.fromEntries(changed)
  },
}

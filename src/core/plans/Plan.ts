import { type Row, text, texts, whole } from '../backend/row.ts'
import { parseBoolValue } from '../tools/values.ts'

/** A plan for owners: what it costs, how many listings it allows, and what these get. Stored with these names. */
export interface Plan {
  /** Accounts refer to their plan by this name. */
  readonly name: string
  /** In dinars a month. */
  readonly priceDa: number
  /** How many listings may be enabled at the same time. */
  readonly houses: number
  /** How many days it runs after a payment. */
  readonly days: number
  readonly icon: string
  readonly colorHex: string
  readonly desc: string
  readonly features: readonly string[]
  readonly hasVIPMarker: boolean
  readonly hasPrioritySearch: boolean
  readonly hasBeautifulDetails: boolean
  readonly hasTrustedBadge: boolean
  readonly maxCoverPics: number
  readonly maxHousePics: number
  readonly isFree: boolean
  readonly appearsOnMap: boolean
  /** How long a deleted listing can't be posted again. */
  readonly repostCooldownHours: number
  readonly limitedReach: boolean
  readonly lastInResults: boolean
  readonly boostScore: number
  readonly canSell: boolean
  readonly canListLand: boolean
  /** 0 means as many as for rent. */
  readonly maxSellHouses: number
  /** 0 means as many as for rent. */
  readonly maxSellPics: number
}

const no = (value: unknown) => parseBoolValue(value, false)

export const Plan = {
  fromJson(row: Row): Plan {
    const name = text(row.name)
    const isPaid = row.isFree !== true
    return {
      name,
      priceDa: whole(row.priceDa),
      houses: whole(row.houses),
      days: whole(row.days, 30),
      icon: text(row.icon, 'home'),
      colorHex: text(row.colorHex, defaultPlanColor(name)),
      desc: text(row.desc),
      features: texts(row.features),
      hasVIPMarker: no(row.hasVIPMarker ?? row.hasVIPBadge),
      hasPrioritySearch: no(row.hasPrioritySearch),
      hasBeautifulDetails: no(row.hasBeautifulDetails),
      hasTrustedBadge: no(row.hasTrustedBadge),
      maxCoverPics: whole(row.maxCoverPics, 1),
      maxHousePics: whole(row.maxHousePics, 5),
      isFree: no(row.isFree),
      appearsOnMap: parseBoolValue(row.appearsOnMap, isPaid),
      repostCooldownHours: whole(row.repostCooldownHours),
      limitedReach: no(row.limitedReach),
      lastInResults: no(row.lastInResults),
      boostScore: whole(row.boostScore),
      canSell: parseBoolValue(row.canSell, isPaid),
      canListLand: parseBoolValue(row.canListLand, isPaid),
      maxSellHouses: whole(row.maxSellHouses),
      maxSellPics: whole(row.maxSellPics),
    }
  },
}

/** True if the plan name of an account or a listing stands for a paid plan. */
export const isPaidPlan = (name: string | null): name is string => !!name && name.toLowerCase() !== 'free'

const colors: Readonly<Record<string, string>> = {
  Free: '#78909C',
  Starter: '#00BCD4',
  Standard: '#4CAF50',
  Pro: '#9C27B0',
  Agency: '#FFD700',
}

export const defaultPlanColor = (name: string): string => colors[name] ?? '#00BCD4'

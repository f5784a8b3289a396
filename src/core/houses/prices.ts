import { countryProfileFor } from './countryProfiles.ts'
import type { House } from './House.ts'

/** The amount with a letter for thousands, millions or billions: "1.5K". Small and negative ones stay whole. */
export function compactPrice(amount: number): string {
  if (amount >= 1e9) return scaled(amount / 1e9, 'B')
  if (amount >= 1e6) return scaled(amount / 1e6, 'M')
  if (amount >= 1e3) return scaled(amount / 1e3, 'K')
  return String(amount)
}

const scaled = (value: number, letter: string) => value.toFixed(1).replace(/\.0$/, '') + letter

/** "1,234,567" */
export const groupThousands = (amount: number): string => String(amount).replace(/\B(?=(\d{3})+$)/g, ',')

/** "15,000 د.ج" */
export const formatPriceWithCurrency = (amount: number, country?: string | null): string =>
  `${groupThousands(amount)} ${currencySymbolFor(country)}`

export const currencySymbolFor = (country?: string | null): string => countryProfileFor(country).currencySymbol

/** The currency in Latin letters, as the pins on the map show it. */
export const currencyLabelFor = (country?: string | null): string => countryProfileFor(country).currencyCode

/** "1.5K د.ج" */
export const formatCompactNumber = (amount: number, country?: string | null): string =>
  `${compactPrice(amount)} ${currencySymbolFor(country)}`

/** The price of a night, or of the whole property if it is for sale. */
export function formatPrice(amount: number, country?: string | null, { isSale = false } = {}): string {
  return formatCompactNumber(amount, country) + (isSale ? '' : '/ل')
}

/** The text under the pin of a listing: "15K DA/n". */
export function priceLabelFor({ price, country, listingType }: House): string {
  const forSale = listingType === 'sell' || listingType === 'land'
  return `${compactPrice(price)} ${currencyLabelFor(country)}${forSale ? '' : '/n'}`
}

import { countryProfileFor } from '../../../core/houses/countryProfiles.ts'
import { readWholeNumber } from '../../../core/tools/readNumbers.ts'

const units = [
  { size: 1e9, one: 'مليار', few: 'ملايير' },
  { size: 1e6, one: 'مليون', few: 'ملايين' },
  { size: 1e3, one: 'ألف', few: 'آلاف' },
]
const rules = new Intl.PluralRules('ar')

/**
 * How Algerians say a price: in centimes, so 8,500,000 dinars are "850 مليون سنتيم". An owner who has typed the centimes
 * sees here that the price is a hundred times too high. `undefined` in other countries, and without a price.
 */
export function spokenPrice({ price, country }: { price: string; country: string }): string | undefined {
  const dinars = readWholeNumber(price)
  if (!dinars || countryProfileFor(country).currencyCode !== 'DA') return undefined
  let rest = dinars * 100
  const parts: string[] = []
  for (const { size, one, few } of units) {
    const count = Math.trunc(rest / size)
    rest %= size
    if (count === 1) parts.push(one)
    else if (count > 1) parts.push(`${count} ${rules.select(count) === 'few' ? few : one}`)
  }
  if (rest) parts.push(String(rest))
  return `أي ${parts.join(' و')} سنتيم`
}

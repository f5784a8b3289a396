import { expect, test } from 'vitest'
import { spokenPrice } from './spokenPrice.ts'

test.each([
  ['8500000', 'أي 850 مليون سنتيم'],
  ['٨٥٠٠٠٠٠٠٠', 'أي 85 مليار سنتيم'],
  ['10000000', 'أي مليار سنتيم'],
  ['12,000,000', 'أي مليار و200 مليون سنتيم'],
  ['50500000', 'أي 5 ملايير و50 مليون سنتيم'],
  ['1999999', 'أي 199 مليون و999 ألف و900 سنتيم'],
  ['850', 'أي 85 ألف سنتيم'],
  ['5', 'أي 500 سنتيم'],
  ['0', undefined],
  ['8.5', undefined],
])('%s dinars: %s', (price, spoken) => {
  expect(spokenPrice({ price, country: 'الجزائر' })).toBe(spoken)
  expect(spokenPrice({ price, country: 'تونس' })).toBeUndefined()
})

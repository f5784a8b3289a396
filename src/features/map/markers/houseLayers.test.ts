import { expect, test } from 'vitest'
import { House } from '../../../core/houses/House.ts'
import { pinsOf } from './houseLayers.ts'

const sale = { listing_type: 'sell', is_vip: true }

test.each([
  ['avail', {}, false],
  ['booked', {}, true],
  ['vip', { is_vip: true }, false],
  ['booked-vip', { is_vip: true }, true],
  ['sale', sale, true],
  ['exchange', { ...sale, transaction_type: 'sell_exchange' }, false],
  ['land', { listing_type: 'land', transaction_type: 'exchange' }, false],
])('a pin is %s for %j, booked today: %s', (category, row, isBooked) => {
  const house = House.fromJson({ id: 'a', price: 15_000, lat: 36.5, lng: 3, ...row })
  const pins = pinsOf([house], () => isBooked)
  const filled = Object.entries(pins).filter(([, { features }]) => features.length)
  expect(filled.map(([key]) => key)).toEqual([category])
  expect(filled[0]?.[1].features[0]).toMatchObject({
    properties: { id: 'a', priceLabel: house.listingType === 'rent' ? '15K DA/n' : '15K DA' },
    geometry: { coordinates: [3, 36.5] },
  })
})

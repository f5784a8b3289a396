import type { House } from '../../../core/houses/House.ts'
import type { PinFlags } from './drawPin.ts'

/** What the pin of a house tells on a map that shows it alone. */
export function pinFlagsOf({ listingType, transactionType, ...house }: House, isBookedToday: boolean): PinFlags {
  const isRental = listingType === 'rent'
  return {
    isLand: listingType === 'land',
    isExchange: listingType === 'sell' && (transactionType === 'exchange' || transactionType === 'sell_exchange'),
    isForSale: !isRental || house.isForSale,
    isVIP: isRental && house.isVIP,
    isBookedToday: isRental && isBookedToday,
  }
}

import { useAtomValue } from 'jotai'
import { isBusyCell } from '../../../core/bookings/isBusyCell.ts'
import { todayCell } from '../../../core/device/todayCell.ts'
import type { House } from '../../../core/houses/House.ts'
import type { PinFlags } from './drawPin.ts'

/** The facts that a house's pin shows, on a map of that house alone. */
export function usePinFlags({ id, listingType, transactionType, isForSale, isVIP }: House): PinFlags {
  const isBookedToday = useAtomValue(isBusyCell)(id, useAtomValue(todayCell), true)
  const isRental = listingType === 'rent'
  return {
    isLand: listingType === 'land',
    isExchange: listingType === 'sell' && (transactionType === 'exchange' || transactionType === 'sell_exchange'),
    isForSale: !isRental || isForSale,
    isVIP: isRental && isVIP,
    isBookedToday: isRental && isBookedToday,
  }
}

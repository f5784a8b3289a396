import { useAtomValue } from 'jotai'
import { houseByIdCell } from '../../../core/houses/HeldHousesController.ts'
import { currencySymbolFor } from '../../../core/houses/prices.ts'

/** In what the guest of a house pays; that of Algeria when the house is gone. */
export function useHouseCurrency(houseId: string): string {
  const house = useAtomValue(houseByIdCell(houseId))
  return house ? currencySymbolFor(house.country) : 'د.ج'
}

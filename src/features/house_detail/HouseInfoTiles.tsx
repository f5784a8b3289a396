import { useAtomValue } from 'jotai'
import { InfoTile } from '../../app/widgets/tiles/InfoTile.tsx'
import { isBusyCell } from '../../core/bookings/isBusyCell.ts'
import { todayCell } from '../../core/device/todayCell.ts'
import { isTodayKnownCell } from '../../core/houses/BusyDaysController.ts'
import type { House } from '../../core/houses/House.ts'
import { houseInfoItems } from './houseInfoItems.ts'

export function HouseInfoTiles({ house }: { house: House }) {
  const isBookedToday = useAtomValue(isBusyCell)(house.id, useAtomValue(todayCell), true)
  const isKnown = useAtomValue(isTodayKnownCell(house.id))
  return houseInfoItems(house, isBookedToday || (isKnown ? false : undefined)).map((item) => (
    <InfoTile key={item.title} {...item} />
  ))
}

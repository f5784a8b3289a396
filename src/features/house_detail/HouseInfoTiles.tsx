import { useAtomValue } from 'jotai'
import { InfoTile } from '../../app/widgets/tiles/InfoTile.tsx'
import { isBusyCell } from '../../core/bookings/isBusyCell.ts'
import { todayCell } from '../../core/device/todayCell.ts'
import { isTodayKnownCell } from '../../core/houses/BusyDaysController.ts'
import type { House } from '../../core/houses/House.ts'
import { isShownToClientsCell } from '../../core/houses/visibleHousesCell.ts'
import { houseInfoItems } from './houseInfoItems.ts'

export function HouseInfoTiles({ house }: { house: House }) {
  const isBookedToday = useAtomValue(isBusyCell)(house.id, useAtomValue(todayCell), true)
  const isKnown = useAtomValue(isTodayKnownCell(house.id))
  const isOff = !useAtomValue(isShownToClientsCell)(house)
  const today = isOff ? 'off' : isBookedToday ? 'booked' : isKnown ? 'free' : undefined
  return houseInfoItems(house, today).map((item) => <InfoTile key={item.title} {...item} />)
}

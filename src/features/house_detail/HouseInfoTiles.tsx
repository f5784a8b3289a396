import { useAtomValue } from 'jotai'
import { InfoTile } from '../../app/tiles/InfoTile.tsx'
import type { House } from '../../core/records/House.ts'
import { isTodayKnownCell } from '../../core/state/BusyDaysController.ts'
import { isBusyCell } from '../../core/state/isBusyCell.ts'
import { todayCell } from '../../core/state/todayCell.ts'
import { houseInfoItems } from './houseInfoItems.ts'

export function HouseInfoTiles({ house }: { house: House }) {
  const isBookedToday = useAtomValue(isBusyCell)(house.id, useAtomValue(todayCell), true)
  const isKnown = useAtomValue(isTodayKnownCell(house.id))
  return houseInfoItems(house, isBookedToday || (isKnown ? false : undefined)).map((item) => (
    <InfoTile key={item.title} {...item} />
  ))
}

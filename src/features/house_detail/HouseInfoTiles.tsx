import { useAtomValue } from 'jotai'
import { InfoTile } from '../../app/widgets/tiles/InfoTile.tsx'
import { dayStatusCell } from '../../core/bookings/dayStatusCell.ts'
import type { House } from '../../core/houses/House.ts'
import { isShownToClientsCell } from '../../core/houses/visibleHousesCell.ts'
import { houseInfoItems } from './houseInfoItems.ts'

export function HouseInfoTiles({ house }: { house: House }) {
  const status = useAtomValue(dayStatusCell)(house)
  const isOff = !useAtomValue(isShownToClientsCell)(house)
  return houseInfoItems(house, isOff ? 'off' : status).map((item) => <InfoTile key={item.title} {...item} />)
}

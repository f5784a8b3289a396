import { atom } from 'jotai/vanilla'
import { currentUserIdCell } from '../people/AuthController.ts'
import { feedHousesCell, houseStateCell } from './HouseController.ts'

/** The signed-in owner's listings, those that are off included; what the feed has of them until they have been read. */
export const ownerListingsCell = atom((get) => {
  const { renterHouses } = get(houseStateCell)
  const userId = get(currentUserIdCell)
  return renterHouses.length ? renterHouses : get(feedHousesCell).filter((house) => house.ownerId === userId)
})

export const enabledOwnerListingsCell = atom((get) => get(ownerListingsCell).filter((house) => house.isEnabled))

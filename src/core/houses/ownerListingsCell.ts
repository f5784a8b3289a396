import { atom } from 'jotai/vanilla'
import { currentUserIdCell } from '../people/AuthController.ts'
import { housesOfOwnerCell } from './HeldHousesController.ts'
import { knownOwnListingsCell } from './OwnListingsController.ts'

/** The signed-in owner's listings, those that are off included; what came by of them until they have been read. */
export const ownerListingsCell = atom((get) => {
  const { value } = get(knownOwnListingsCell)
  return value?.length ? value : get(housesOfOwnerCell(get(currentUserIdCell) ?? ''))
})

export const enabledOwnerListingsCell = atom((get) => get(ownerListingsCell).filter((house) => house.isEnabled))

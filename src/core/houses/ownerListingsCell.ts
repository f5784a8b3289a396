import { atom } from 'jotai/vanilla'
import { currentUserIdCell } from '../people/AuthController.ts'
import { housesOfOwnerCell } from './HeldHousesController.ts'
import { knownOwnListingsCell } from './OwnListingsController.ts'

/**
 * The signed-in owner's listings, disabled ones included. Until they have been read, those that the app happens to
 * hold.
 */
export const ownerListingsCell = atom((get) => {
  const { value } = get(knownOwnListingsCell)
  return value?.length ? value : get(housesOfOwnerCell(get(currentUserIdCell) ?? ''))
})

export const enabledOwnerListingsCell = atom((get) => get(ownerListingsCell).filter((house) => house.isEnabled))

import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { lookUpFamily } from '../backend/lookUpFamily.ts'
import { allUsersCell, currentUserCell } from './AuthController.ts'
import { userServiceCell } from './SupabaseUserService.ts'

/** The public profile of a user. Private fields have their default values. */
export const publicProfileCell = lookUpFamily('[SupabaseUserService.getPublicUserProfile] Error: ', (store, ids) =>
  store.get(userServiceCell).getPublicUserProfiles(ids),
)

/** A user by id, with all that the signed-in user may see. Undefined until the record has been read. */
export const userByIdCell = atomFamily((id: string) =>
  atom((get) => {
    const self = get(currentUserCell)
    const known = self?.id === id ? self : get(allUsersCell).find((user) => user.id === id)
    return known ?? get(publicProfileCell(id))
  }),
)

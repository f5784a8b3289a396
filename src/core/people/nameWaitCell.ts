import { atom } from 'jotai/vanilla'
import { minuteCell } from '../device/minuteCell.ts'
import { currentUserCell } from './AuthController.ts'
import { canChangeName, nameCooldownText } from './nameChange.ts'

/** How long the signed-in user has to wait before changing the name; `undefined` when it can be changed now. */
export const nameWaitCell = atom((get) => {
  get(minuteCell)
  const user = get(currentUserCell)
  return user?.lastNameChangeAt && !canChangeName(user) ? nameCooldownText(user.lastNameChangeAt) : undefined
})

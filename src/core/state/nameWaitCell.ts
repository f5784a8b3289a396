import { atom } from 'jotai/vanilla'
import { canChangeName, nameCooldownText } from '../nameChange.ts'
import { currentUserCell } from './AuthController.ts'

const minuteOf = (time: number) => Math.floor(time / 60_000)
const minuteCell = atom(minuteOf(Date.now()))

/** Timers of a hidden page sleep, so the clock is also looked at when the page is shown again. */
minuteCell.onMount = (setMinute) => {
  const check = () => setMinute(minuteOf(Date.now()))
  check()
  const timer = setInterval(check, 60_000)
  globalThis.document?.addEventListener('visibilitychange', check)
  return () => {
    clearInterval(timer)
    globalThis.document?.removeEventListener('visibilitychange', check)
  }
}

/** How long the signed-in user has to wait until he may change his name. Nothing when he may. */
export const nameWaitCell = atom((get) => {
  get(minuteCell)
  const user = get(currentUserCell)
  return user?.lastNameChangeAt && !canChangeName(user) ? nameCooldownText(user.lastNameChangeAt) : undefined
})

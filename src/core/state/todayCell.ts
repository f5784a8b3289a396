import { atom } from 'jotai/vanilla'
import { startOfDay } from '../days.ts'

const dayCell = atom(startOfDay(new Date()))

/** Timers of a hidden page sleep, so the day is also looked at when the page is shown again. */
dayCell.onMount = (setDay) => {
  const check = () => {
    const today = startOfDay(new Date())
    setDay((day) => (day.getTime() === today.getTime() ? day : today))
  }
  check()
  const timer = setInterval(check, 30_000)
  globalThis.document?.addEventListener('visibilitychange', check)
  return () => {
    clearInterval(timer)
    globalThis.document?.removeEventListener('visibilitychange', check)
  }
}

/** The midnight with which today began, new after the next one. It keeps up while it is watched. */
export const todayCell = atom((get) => get(dayCell))

import type { House } from './House.ts'

/** Whole days since a listing was disabled; `undefined` for an enabled one. Screens take the time from `minuteCell`. */
export function daysSinceDisabled({ isEnabled, disabledAt }: House, now: number): number | undefined {
  if (isEnabled || !disabledAt) return undefined
  return Math.trunc((now - disabledAt.getTime()) / 86_400_000)
}

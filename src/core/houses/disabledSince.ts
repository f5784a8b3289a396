import { countedAfter } from '../tools/counted.ts'
import type { House } from './House.ts'

/** "منذ يومين", for a listing that is disabled. Screens take the time from `minuteCell`. */
export function disabledSince({ isEnabled, disabledAt }: House, now: number): string | undefined {
  if (isEnabled || !disabledAt) return undefined
  const days = Math.trunc((now - disabledAt.getTime()) / 86_400_000)
  return `منذ ${days > 0 ? countedAfter(days, 'يوم') : 'أقل من يوم'}`
}

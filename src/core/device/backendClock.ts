import { elapsedSince } from '../tools/elapsedSince.ts'
import { preferences } from './preferences.ts'

const key = 'clock_lead'
/** Less than this is the way of the answer. */
const slack = 60_000

/** How far the phone's clock is ahead. */
let lead = Number(preferences.get(key)) || 0

/** What time it is at the backend. The phone's own clock may be days off. */
export const backendClock = {
  now: (): number => Date.now() - lead,

  /** Takes the time that stands in a fresh answer. Answers whether another time was believed until now. */
  learn(time: Date): boolean {
    if (elapsedSince(+time + lead) <= slack) return false
    lead = Date.now() - +time
    preferences.set(key, String(lead))
    return true
  },
}

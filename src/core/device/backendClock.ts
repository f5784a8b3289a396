import { elapsedSince } from '../tools/elapsedSince.ts'
import { preferences } from './preferences.ts'

const key = 'clock_lead'
/** A smaller difference is only the time that the answer took. */
const slack = 60_000

/** How many milliseconds the phone's clock is ahead of the backend's. */
let lead = Number(preferences.get(key)) || 0

/** The time at the backend. The phone's own clock may be days off. */
export const backendClock = {
  now: (): number => Date.now() - lead,

  /** Call with the time in a fresh answer. */
  learn(time: Date): void {
    if (elapsedSince(+time + lead) <= slack) return
    lead = Date.now() - +time
    preferences.set(key, String(lead))
  },
}

import { elapsedSince } from '../tools/elapsedSince.ts'

export interface Refresh {
  /** Also when the last refresh was just now. */
  readonly force?: boolean
}

const guard = 10_000

/** Was a list read so short a time ago that nobody needs it anew? */
export const isRecent = (time: number): boolean => elapsedSince(time) < guard

/** How often the lists that clients see are read again by themselves. */
export const pollPause = 600_000

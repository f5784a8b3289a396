import { elapsedSince } from '../tools/elapsedSince.ts'

export interface Refresh {
  /** Refresh even if the last refresh was just now. */
  readonly force?: boolean
}

const guard = 10_000

/** True if a list was read so recently that it needs no refresh. */
export const isRecent = (time: number): boolean => elapsedSince(time) < guard

/** How often the lists that clients see are read again by themselves. */
export const pollPause = 600_000

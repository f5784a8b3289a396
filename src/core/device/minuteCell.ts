import { clockCell } from '../tools/clockCell.ts'

const minute = 60_000

/** The present time in full minutes, for what is counted in days or hours. It moves on while it is watched. */
export const minuteCell = clockCell(() => Math.floor(Date.now() / minute) * minute)

import { clockCell } from '../tools/clockCell.ts'

const minute = 60_000

/** The present moment to the minute, for what is counted in days or hours. It keeps up while it is watched. */
export const minuteCell = clockCell(() => Math.floor(Date.now() / minute) * minute)

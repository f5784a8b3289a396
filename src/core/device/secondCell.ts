import { clockCell } from '../tools/clockCell.ts'

/** The present time in full seconds, for countdowns. It moves on while it is watched. */
export const secondCell = clockCell(() => Math.floor(Date.now() / 1000) * 1000, 1000)

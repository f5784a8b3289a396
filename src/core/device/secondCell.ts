import { clockCell } from '../tools/clockCell.ts'

/** The present moment to the second, for countdowns. It keeps up while it is watched. */
export const secondCell = clockCell(() => Math.floor(Date.now() / 1000) * 1000, 1000)

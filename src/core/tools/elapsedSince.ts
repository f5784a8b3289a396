/**
 * Milliseconds since a moment of `Date.now()`, for guards against repeats. `performance.now()` would stand still while
 * the phone sleeps. After the clock was set back, a guard opens rather than blocks.
 */
export const elapsedSince = (moment: number): number => Math.abs(Date.now() - moment)

/**
 * Milliseconds since a moment by `Date.now()`, for guards against repeats. `performance.now()` stands still while the
 * phone sleeps; after a clock was set back the guard opens rather than holds.
 */
export const elapsedSince = (moment: number): number => Math.abs(Date.now() - moment)

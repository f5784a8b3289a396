import type { House } from './House.ts'

/** Whole days since a listing went off; none for one that is on. */
export function daysSinceDisabled({ isEnabled, disabledAt }: House): number | undefined {
  if (isEnabled || !disabledAt) return undefined
  return Math.trunc((Date.now() - disabledAt.getTime()) / 86_400_000)
}

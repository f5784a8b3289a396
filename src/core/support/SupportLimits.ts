import { type Row, whole } from '../backend/row.ts'

/**
 * When the user may write to the administration again, by this phone's clock. A time in the past means that it is
 * possible now.
 */
export interface SupportLimits {
  readonly textAt: number
  readonly imageAt: number
}

export const SupportLimits = {
  none: { textAt: 0, imageAt: 0 } satisfies SupportLimits,

  /** The database returns how many seconds are left, so that a wrong clock does no harm. */
  fromJson(row: Row): SupportLimits {
    const until = (isAllowed: unknown, seconds: unknown) =>
      isAllowed === false ? Date.now() + whole(seconds) * 1000 : 0
    return {
      textAt: until(row.can_send_text, row.text_cooldown_seconds),
      imageAt: until(row.can_send_image, row.image_cooldown_seconds),
    }
  },
}

/** "1h 1m", "2m 5s", "45s" */
export function cooldownText(seconds: number): string {
  const minutes = Math.trunc((seconds % 3600) / 60)
  if (seconds >= 3600) return `${Math.trunc(seconds / 3600)}h ${minutes}m`
  return minutes ? `${minutes}m ${seconds % 60}s` : `${seconds % 60}s`
}

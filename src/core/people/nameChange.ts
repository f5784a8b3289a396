import { countedAfter } from '../tools/counted.ts'
import type { AppUser } from './AppUser.ts'

const hour = 3_600_000
const cooldown = 7 * 24 * hour

/** The name of users who have not chosen one. */
export const defaultName = 'مستخدم'

/** A name can be changed once a week, so that other people get to know it. */
export function canChangeName({ lastNameChangeAt }: AppUser, now = new Date()): boolean {
  return !lastNameChangeAt || now.getTime() - lastNameChangeAt.getTime() >= cooldown
}

/** How long the user has to wait for the next change: "6 أيام و23 ساعة". */
export function nameCooldownText(lastChange: Date, now = new Date()): string {
  const left = cooldown - (now.getTime() - lastChange.getTime())
  if (left < 0) return ''
  const days = Math.trunc(left / (24 * hour))
  const hours = Math.trunc(left / hour) - days * 24
  const parts = [days > 0 && countedAfter(days, 'يوم'), hours > 0 && countedAfter(hours, 'ساعة')]
  return parts.filter(Boolean).join(' و') || 'أقل من ساعة'
}

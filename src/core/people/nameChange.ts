import type { AppUser } from './AppUser.ts'

const hour = 3_600_000
const cooldown = 7 * 24 * hour

/** What somebody is called who has not chosen a name. */
export const defaultName = 'مستخدم'

/** A name holds for a week, so that the others learn it. */
export function canChangeName({ lastNameChangeAt }: AppUser, now = new Date()): boolean {
  return !lastNameChangeAt || now.getTime() - lastNameChangeAt.getTime() >= cooldown
}

/** How long the name still holds, in days and whole hours. */
export function nameCooldownText(lastChange: Date, now = new Date()): string {
  const left = cooldown - (now.getTime() - lastChange.getTime())
  if (left < 0) return ''
  const days = Math.trunc(left / (24 * hour))
  const hours = Math.trunc(left / hour) - days * 24
  return days < 1 ? `${hours} ساعة` : `${days} يوم ${hours} ساعة`
}

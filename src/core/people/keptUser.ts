import { forgetAtSessionEnd } from '../backend/session.ts'
import { preferences } from '../device/preferences.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { AppUser } from './AppUser.ts'

const key = 'signed_in_user'

/** The record of the signed-in user as it was last read. With it the app can start without a network. */
export const keptUser = {
  key,

  write(user: AppUser): void {
    preferences.set(key, JSON.stringify(user))
  },

  read(): AppUser | undefined {
    const text = preferences.get(key)
    if (!text) return undefined
    try {
      const stored: Partial<AppUser> = JSON.parse(text, revive)
      // An older build may have written fewer fields.
      return { ...AppUser.fromJson({}), ...stored }
    } catch (error) {
      log(`[keptUser] unreadable: ${errorText(error)}`)
      return undefined
    }
  },

  forget(): void {
    preferences.remove(key)
  },
}

const revive = (field: string, value: unknown) =>
  typeof value === 'string' && /(At|Time)$/.test(field) ? new Date(value) : value

forgetAtSessionEnd(keptUser.forget)

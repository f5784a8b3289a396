import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'

/** Small texts kept on the device. Where it refuses storage, reading gives nothing and writing is dropped. */
export const preferences = {
  get(key: string): string | null {
    try {
      return localStorage.getItem(key)
    } catch {
      return null
    }
  },

  set(key: string, value: string): boolean {
    return change(key, () => localStorage.setItem(key, value))
  },

  remove(key: string): boolean {
    return change(key, () => localStorage.removeItem(key))
  },
}

function change(key: string, step: () => void): boolean {
  try {
    step()
    return true
  } catch (error) {
    log(`[preferences] ${key} was not stored: ${errorText(error)}`)
    return false
  }
}

import { backendSettings } from '../backend/backendSettings.ts'
import { preferences } from '../device/preferences.ts'

interface StoredSession {
  readonly userId: string | undefined
  readonly email: string | undefined
  readonly accessToken: string | undefined
}

export const storageKey = () => `sb-${new URL(backendSettings.address).hostname.split('.')[0]}-auth-token`

/**
 * The session that this device holds, read from where the backend's client stores it. The client itself answers later,
 * and says that there is none when its token has expired and there is no network for a new one.
 */
export function storedSession(): StoredSession | undefined {
  const text = preferences.get(storageKey())
  if (!text) return undefined
  try {
    const session: { access_token?: string; user?: { id?: string; email?: string } } = JSON.parse(text)
    return { userId: session.user?.id, email: session.user?.email, accessToken: session.access_token }
  } catch {
    return undefined
  }
}

/** Set when the app itself signs the user out, and removed at the next sign-in. Other tabs then show no reason. */
const leftKey = 'has_signed_out'
export const hasSignedOut = (): boolean => preferences.get(leftKey) !== null
export const noteSignIn = (): void => void preferences.remove(leftKey)

const secretKey = () => `${storageKey()}-code-verifier`

export function forgetStoredSession(): void {
  preferences.set(leftKey, '')
  preferences.remove(storageKey())
  preferences.remove(secretKey())
}

/**
 * Google's answer is only good with a secret that this browser holds. The client deletes the secret when the answer is
 * refused, or when the backend was not reached. `putBack` restores it, so that the same answer can be tried again.
 */
export function keepGoogleSecret(): { putBack: () => void } {
  const secret = preferences.get(secretKey())
  return { putBack: () => void (secret && preferences.set(secretKey(), secret)) }
}

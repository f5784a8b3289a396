import { backendSettings } from '../../core/backendSettings.ts'
import { preferences } from '../../core/device/preferences.ts'

interface StoredSession {
  readonly userId: string | undefined
  readonly accessToken: string | undefined
}

/**
 * The session that this device holds, by the name under which the backend's client keeps it. The client itself answers
 * later, and says that there is none when its token has run out and no network gives a new one.
 */
export function storedSession(): StoredSession | undefined {
  const [label] = new URL(backendSettings.address).hostname.split('.')
  const text = preferences.get(`sb-${label}-auth-token`)
  if (!text) return undefined
  try {
    const session: { access_token?: string; user?: { id?: string } } = JSON.parse(text)
    return { userId: session.user?.id, accessToken: session.access_token }
  } catch {
    return undefined
  }
}

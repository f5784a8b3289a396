import { backendSettings } from '../../core/backendSettings.ts'
import { preferences } from '../../core/device/preferences.ts'

/**
 * Whose session this device holds, by the name under which the backend's client keeps it. The client itself would say
 * that there is none when its token has run out and no network gives a new one.
 */
export function storedUserId(): string | undefined {
  const [label] = new URL(backendSettings.address).hostname.split('.')
  const text = preferences.get(`sb-${label}-auth-token`)
  if (!text) return undefined
  try {
    const session: { user?: { id?: string } } = JSON.parse(text)
    return session.user?.id
  } catch {
    return undefined
  }
}

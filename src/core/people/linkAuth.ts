import { type BackendClient, createBackendClient } from '../backend/BackendClient.ts'
import { backendSettings } from '../backend/backendSettings.ts'

let auth: BackendClient['auth'] | undefined

/**
 * A second auth client, which asks for the links in mails, and acts for the accounts that they belong to. It stores no
 * session, so the signed-in user stays signed in. Its links need no secret that is stored on this device: they would only
 * work in the browser that has asked for them, and only for five minutes.
 */
export function linkAuth(): BackendClient['auth'] {
  const options = { flowType: 'implicit', persistSession: false, autoRefreshToken: false, storageKey: 'links' } as const
  auth ??= createBackendClient(backendSettings.address, backendSettings.key, { auth: options }).auth
  return auth
}

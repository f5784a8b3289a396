import { type BackendClient, createBackendClient } from '../backend/BackendClient.ts'
import { backendSettings } from '../backend/backendSettings.ts'

let auth: BackendClient['auth'] | undefined

/**
 * Asks for the links in mails, and acts for the accounts that they belong to. It stores no session, so that the
 * signed-in user stays who he is. And it keeps no secret: a link with one is only good in the browser that has asked for
 * it, and for five minutes.
 */
export function linkAuth(): BackendClient['auth'] {
  const options = { flowType: 'implicit', persistSession: false, autoRefreshToken: false, storageKey: 'links' } as const
  auth ??= createBackendClient(backendSettings.address, backendSettings.key, { auth: options }).auth
  return auth
}

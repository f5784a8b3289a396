import { attempt } from '../../core/attempt.ts'
import { backendSettings } from '../../core/backendSettings.ts'
import { createBackendClient } from '../../core/services/BackendClient.ts'
import { withinPatience } from '../../core/withinPatience.ts'
import { isUpdateRequired } from './isUpdateRequired.ts'

/**
 * The message for the user when this version may not run any longer. No answer is no demand. The settings are open to
 * everybody, so the client that asks takes no part in the session: it would first wait for a valid token.
 */
export function readUpdateDemand(): Promise<string | undefined> {
  return attempt('[readUpdateDemand] failed: ', async () => {
    const client = createBackendClient(backendSettings.address, backendSettings.key, { accessToken: async () => null })
    const { data, error } = await withinPatience(async () =>
      client
        .from('public_admin_settings')
        .select('latest_version, is_force_update, force_update_message')
        .eq('id', 1)
        .retry(false)
        .maybeSingle(),
    )
    if (error) throw error
    if (data?.is_force_update !== true || !isUpdateRequired(String(data.latest_version ?? '1.0.0'))) return undefined
    return String(data.force_update_message || 'يتوفر إصدار جديد. يرجى التحديث للمتابعة.')
  })
}

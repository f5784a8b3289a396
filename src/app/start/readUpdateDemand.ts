import { createBackendClient } from '../../core/backend/BackendClient.ts'
import { backendSettings } from '../../core/backend/backendSettings.ts'
import { SupabaseConfigService } from '../../core/settings/SupabaseConfigService.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { withinPatience } from '../../core/tools/withinPatience.ts'
import { isUpdateRequired } from './isUpdateRequired.ts'

/**
 * The message for the user when this version may not run any longer; `undefined` when it may, or when there was no
 * answer. The settings are open to everybody, so they are read by a client without a session: the other client would
 * first wait for a valid token.
 */
export function readUpdateDemand(): Promise<string | undefined> {
  return attempt('[SplashScreen] Configuration: ', async () => {
    const client = createBackendClient(backendSettings.address, backendSettings.key, { accessToken: async () => null })
    const config = await withinPatience(() => new SupabaseConfigService(client).loadConfig({ triesAgain: false }))
    if (!config.forceUpdate || !isUpdateRequired(config.currentVersion)) return undefined
    return config.updateMessage || 'يتوفر إصدار جديد. يرجى التحديث للمتابعة.'
  })
}

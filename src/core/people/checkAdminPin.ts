import type { BackendClient } from '../backend/BackendClient.ts'
import { text } from '../backend/row.ts'
import { clientCell, type Store } from '../backend/session.ts'
import { changeSettings } from '../settings/changeSettings.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { AppUser } from './AppUser.ts'
import { authServiceCell } from './SupabaseAuthService.ts'
import { NotSignedInError } from './signInErrors.ts'

const isBcryptHash = (stored: string) => /^\$2[aby]\$/.test(stored)

/** Returns the signed-in admin when the PIN is right, else `undefined`. Only admins can read the stored PIN. */
export async function checkAdminPin(store: Store, pin: string): Promise<AppUser | undefined> {
  const client = store.get(clientCell)
  const stored = await readPin(client)
  if (!stored || !(await matches(client, pin, stored))) return undefined

  const user = await store.get(authServiceCell).currentAppUser()
  if (!user) throw new NotSignedInError()
  return user.role === 'admin' ? user : undefined
}

/** True if this is the current PIN, which is needed to set another one. Where there is none yet, any text will do. */
export async function isPresentPin(client: BackendClient, pin: string): Promise<boolean> {
  const stored = await readPin(client)
  return !stored || matches(client, pin, stored)
}

async function readPin(client: BackendClient): Promise<string> {
  const { data, error } = await client.from('admin_settings').select('admin_pin').eq('id', 1).maybeSingle()
  if (error) throw error
  return text(data?.admin_pin)
}

async function matches(client: BackendClient, pin: string, stored: string): Promise<boolean> {
  if (isBcryptHash(stored)) {
    const { data, error } = await client.rpc('verify_admin_pin', { p_pin: pin, p_hash: stored })
    if (error) {
      log(`[AdminPIN] verify_admin_pin RPC error: ${errorText(error)}`)
      throw error
    }
    return data === true
  }
  if (pin !== stored) return false
  await attempt('Admin PIN auto-upgrade failed (non-critical): ', () => storePin(client, pin))
  return true
}

/** Stores the PIN as a hash, which nobody can read. An older installation may still have a PIN in plain text. */
export async function storePin(client: BackendClient, pin: string): Promise<void> {
  const hash = () => client.rpc('hash_admin_pin', { p_pin: pin })
  let { data, error } = await hash()
  // The function needs an extension of the database, which may be missing.
  if (error?.code === '42883') {
    await client.rpc('ensure_pgcrypto_extension')
    ;({ data, error } = await hash())
  }
  if (error) throw error
  await changeSettings(client, { admin_pin: data })
}

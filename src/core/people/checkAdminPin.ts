import type { BackendClient } from '../backend/BackendClient.ts'
import { clientCell, type Store } from '../backend/session.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import type { AppUser } from './AppUser.ts'
import { authServiceCell } from './SupabaseAuthService.ts'
import { NotSignedInError } from './signInErrors.ts'

const isBcryptHash = (stored: string) => /^\$2[aby]\$/.test(stored)

/** The signed-in admin when the PIN is right, else nothing. Nobody but an admin can read what it is compared with. */
export async function checkAdminPin(store: Store, pin: string): Promise<AppUser | undefined> {
  const client = store.get(clientCell)
  const { data, error } = await client.from('admin_settings').select('admin_pin').eq('id', 1).maybeSingle()
  if (error) throw error
  const stored: unknown = data?.admin_pin
  if (typeof stored !== 'string' || !stored || !(await matches(client, pin, stored))) return undefined

  const user = await store.get(authServiceCell).currentAppUser()
  if (!user) throw new NotSignedInError()
  return user.role === 'admin' ? user : undefined
}

async function matches(client: BackendClient, pin: string, stored: string): Promise<boolean> {
  if (isBcryptHash(stored)) {
    const { data, error } = await client.rpc('verify_admin_pin', { p_pin: pin, p_hash: stored })
    if (error) log(`[AdminPIN] verify_admin_pin RPC error: ${errorText(error)}`)
    return data === true
  }
  if (pin !== stored) return false
  await attempt('Admin PIN auto-upgrade failed (non-critical): ', () => storeHashed(client, pin))
  return true
}

/** An older installation may hold the PIN as it is typed. */
async function storeHashed(client: BackendClient, pin: string): Promise<void> {
  const hash = () => client.rpc('hash_admin_pin', { p_pin: pin })
  let { data, error } = await hash()
  // The function stands on an extension of the database.
  if (error?.code === '42883') {
    await client.rpc('ensure_pgcrypto_extension')
    ;({ data, error } = await hash())
  }
  if (error) throw error
  const change = await client.from('admin_settings').update({ admin_pin: data }).eq('id', 1)
  if (change.error) throw change.error
}

import { atom } from 'jotai/vanilla'
import { errorText } from '../attempt.ts'
import { log } from '../log.ts'
import { AppUser } from '../records/AppUser.ts'
import { clientCell } from '../state/session.ts'
import type { BackendClient } from './BackendClient.ts'

/** The rows of `app_users`. Whoever is no admin sees his own alone. */
export class SupabaseUserService {
  constructor(private readonly client: BackendClient) {}

  /** The newest 50 accounts. */
  async getAllUsers(): Promise<AppUser[]> {
    const { data, error } = await this.client
      .from('app_users')
      .select('*')
      .order('created_at', { ascending: false, nullsFirst: false })
      .range(0, 49)
    if (error) throw error
    return data.map(AppUser.fromJson)
  }

  async getUserById(id: string): Promise<AppUser | undefined> {
    const { data, error } = await this.client.from('app_users').select('*').eq('id', id).maybeSingle()
    if (error) throw error
    return data ? AppUser.fromJson(data) : undefined
  }

  /** What everybody may know of others: name, picture, and what their trust score is made of. */
  async getPublicUserProfiles(ids: readonly string[]): Promise<AppUser[]> {
    const { data, error } = await this.client.from('public_user_profiles').select('*').in('id', ids)
    if (error) throw error
    return data.map(AppUser.fromJson)
  }

  /** Counts a code that was issued to a guest. */
  async incrementQrTotal(id: string): Promise<void> {
    const { error } = await this.client.rpc('increment_qr_total', { p_user_id: id })
    if (error) log(`[SupabaseUserService.incrementQrTotal] RPC failed: ${errorText(error)}`)
  }
}

export const userServiceCell = atom((get) => new SupabaseUserService(get(clientCell)))

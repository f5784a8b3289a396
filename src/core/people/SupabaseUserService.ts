import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { readRowsById } from '../backend/readRowsById.ts'
import { type Row, texts } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { AppUser } from './AppUser.ts'

/** Reads and writes the rows of `app_users`. Only admins see those of other users. */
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

  /** The public profiles of other users: name, picture, and the figures behind the trust score. */
  async getPublicUserProfiles(ids: readonly string[]): Promise<AppUser[]> {
    return (await readRowsById(this.client, 'public_user_profiles', ids)).map(AppUser.fromJson)
  }

  /** Returns the row as stored. The database also changes the name in the user's houses, chats and bookings. */
  updateName(id: string, name: string, changedAt: Date): Promise<AppUser> {
    return this.update('updateName', id, { name, last_name_change_at: changedAt.toISOString() })
  }

  updateProfilePhoto(id: string, photoUrl: string): Promise<AppUser> {
    return this.update('updateProfilePhoto', id, { photo_url: photoUrl })
  }

  /** Adds one house to the user's saved ones, or removes it. Houses that were saved on other phones stay. */
  async updateSavedHouses(id: string, houseId: string, isSaved: boolean): Promise<AppUser> {
    const account = this.client.from('app_users').select('saved_houses').eq('id', id).single()
    const { data, error } = await account.retry(false) // no retry: the heart has to show a failure at once
    if (error) throw error
    const others = texts(data.saved_houses).filter((saved) => saved !== houseId)
    return this.update('updateSavedHouses', id, { saved_houses: isSaved ? [...others, houseId] : others })
  }

  private async update(step: string, id: string, values: Row): Promise<AppUser> {
    const { data, error } = await this.client.from('app_users').update(values).eq('id', id).select('*').maybeSingle()
    if (error) {
      log(`[SupabaseUserService.${step}] Error: ${errorText(error)}`)
      throw error
    }
    // Users can only write their own row. If none comes back, nobody is signed in any more.
    if (!data) throw new AppError('لم يتم تسجيل الدخول.')
    return AppUser.fromJson(data)
  }

  /** Deletes the signed-in user's account, with all that belongs to it. */
  async deleteUser(): Promise<void> {
    const { error } = await this.client.rpc('delete_own_account')
    if (!error) return
    log(`[SupabaseUserService.deleteUser] Error: ${errorText(error)}`)
    throw error
  }
}

export const userServiceCell = atom((get) => new SupabaseUserService(get(clientCell)))

import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { isDuplicate, isMissingFunction, isRefusal } from '../backend/refusals.ts'
import { type Row, row, text, whole } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { AppUser } from '../people/AppUser.ts'
import type { UserRole } from '../people/UserRole.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { plainDigits } from '../tools/readNumbers.ts'

/**
 * The largest value of the column `display_id`. A longer number, such as a phone number, would fail the whole query.
 */
const largestNumber = 2 ** 31 - 1

/** Shown when the account was deleted after the admin's list was read. The database raises the same text. */
const goneText = 'هذا الحساب لم يعد موجوداً'

/** How many users one page of the list has. */
export const userPage = 30

export interface UserFilter {
  /** A part of the name or of the e-mail address, an id, or a number as in "DS-00042". */
  readonly query: string
  /** "all", or a role. */
  readonly role: string
  /** "all", "free", or a kind of plan. */
  readonly plan: string
}

/** How many houses and bookings a user has. */
export interface UserStats {
  readonly houses: number
  readonly bookings: number
}

/** Quotes a value for a filter, so that commas, quotes and backslashes in it do no harm. */
const quoted = (value: string) => `"${value.replace(/[\\"]/g, '\\$&')}"`
const asPattern = (value: string) => `%${value.replace(/[\\%_]/g, '\\$&')}%`

/**
 * Reads and changes single accounts for admins. Where the backend lacks a function, the tables are read or changed
 * directly. Every step raises when it has failed.
 */
export class AdminUsersService {
  constructor(private readonly client: BackendClient) {}

  /** A page of users, the newest first. */
  async searchUsers(filter: UserFilter, page: number): Promise<AppUser[]> {
    const { data, error } = await this.client.rpc('admin_search_users', {
      p_query: filter.query || null,
      p_role_filter: filter.role,
      p_plan_filter: filter.plan,
      p_page: page,
      p_page_size: userPage,
    })
    if (!error) return Array.isArray(data) ? data.map((user) => AppUser.fromJson(row(user))) : []
    if (!isRefusal(error)) throw error
    log(`[SupabaseAdminService.searchUsers] RPC failed (may not exist yet): ${errorText(error)}`)
    try {
      return await this.searchTable(filter, page)
    } catch (failure) {
      if (!isRefusal(failure)) throw failure
      log(`[SupabaseAdminService.searchUsers] Direct query also failed: ${errorText(failure)}`)
      return this.searchProfiles(filter, page)
    }
  }

  private async searchTable({ query, role, plan }: UserFilter, page: number): Promise<AppUser[]> {
    let search = this.client.from('app_users').select('*')
    if (query) {
      const pattern = quoted(asPattern(query))
      const [, number] = /^(?:ds-)?0*(\d+)$/i.exec(plainDigits(query)) ?? []
      const byNumber = number && Number(number) <= largestNumber ? `,display_id.eq.${number}` : ''
      search = search.or(`name.ilike.${pattern},email.ilike.${pattern}${byNumber}`)
    }
    if (role && role !== 'all') search = search.eq('role', role)
    if (plan === 'free' || plan === 'none') {
      search = search.or('subscription_plan.in.("Free","free",""),subscription_plan.is.null')
    } else if (plan && plan !== 'all') search = search.eq('subscription_plan', plan)
    const { data, error } = await search
      .order('created_at', { ascending: false, nullsFirst: false })
      .order('id')
      .range(userPage * page, userPage * (page + 1) - 1)
    if (error) throw error
    return data.map(AppUser.fromJson)
  }

  /** The last resort when the account table can't be read. Public profiles have no e-mail address and no plan. */
  private async searchProfiles({ query, role }: UserFilter, page: number): Promise<AppUser[]> {
    let search = this.client.from('public_user_profiles').select('*')
    if (query) search = search.ilike('name', asPattern(query))
    if (role && role !== 'all') search = search.eq('role', role)
    const { data, error } = await search
      .order('name', { ascending: false, nullsFirst: false })
      .order('id')
      .range(userPage * page, userPage * (page + 1) - 1)
    if (error) throw error
    return data.map(({ id, name, role: stored, photo_url }: Row) =>
      AppUser.fromJson({ id, name: name ?? '', email: '', role: stored ?? 'client', photo_url }),
    )
  }

  /** The account with this short number, if there is one. */
  async lookupUserByDisplayId(displayId: number): Promise<string | undefined> {
    if (displayId > largestNumber) return undefined
    const { data, error } = await this.client.from('app_users').select('id').eq('display_id', displayId).maybeSingle()
    if (error) throw error
    return data?.id
  }

  async getUserStats(ids: readonly string[]): Promise<ReadonlyMap<string, UserStats>> {
    const { data, error } = await this.client.rpc('admin_get_user_stats', { p_user_ids: ids })
    if (error) throw error
    const rows: Row[] = Array.isArray(data) ? data.map(row) : []
    return new Map(
      rows.map((stats) => [
        text(stats.user_id),
        { houses: whole(stats.houses_count), bookings: whole(stats.bookings_count) },
      ]),
    )
  }

  async deleteUser(id: string): Promise<void> {
    const { error } = await this.client.rpc('admin_delete_user', { p_user_id: id })
    if (error) throw error
  }

  /** Succeeds also when this notice is already stored: an earlier try had arrived, and only its answer was lost. */
  async notify(noticeId: string, userId: string, title: string, body: string): Promise<void> {
    const { error } = await this.client
      .from('notifications')
      .insert({ id: noticeId, target_user_id: userId, title, body, type: 'admin', is_read: false })
    if (error?.code === '23503') throw new AppError(goneText)
    if (error && !isDuplicate(error)) throw error
  }

  /** Freezes the account; `null` as the reason unfreezes it. */
  freeze(id: string, reason: string | null): Promise<void> {
    return this.change(id, ['admin_freeze_user', { p_freeze: reason !== null, p_reason: reason }], {
      is_frozen: reason !== null,
      frozen_reason: reason,
    })
  }

  ban(id: string): Promise<void> {
    return this.change(id, ['admin_ban_user', {}], { is_active: false, is_banned: true })
  }

  unban(id: string): Promise<void> {
    return this.change(id, ['admin_unban_user', {}], { is_active: true, is_banned: false })
  }

  changeRole(id: string, role: UserRole): Promise<void> {
    return this.change(id, ['admin_change_role', { p_new_role: role }], { role })
  }

  private async change(id: string, [name, wishes]: [name: string, wishes: object], columns: object): Promise<void> {
    const { error } = await this.client.rpc(name, { p_user_id: id, ...wishes })
    if (!error) return
    if (!isMissingFunction(error)) throw error
    log(`[SupabaseAdminService] ${name} failed: ${errorText(error)}`)
    const { data, error: failure } = await this.client.from('app_users').update(columns).eq('id', id).select('id')
    if (failure) throw failure
    if (!data.length) throw new AppError(goneText)
  }
}

export const adminUsersServiceCell = atom((get) => new AdminUsersService(get(clientCell)))

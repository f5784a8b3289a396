import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { row } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { Plan } from './Plan.ts'

/** What admins change for everybody. */
export class SupabaseAdminService {
  constructor(private readonly client: BackendClient) {}

  /** The catalogue of plans, which everybody may read; empty when none was entered. */
  async loadRenterPlans(): Promise<Plan[]> {
    const { data, error } = await this.client
      .from('public_admin_settings')
      .select('renter_plans')
      .eq('id', 1)
      .maybeSingle()
    if (error) throw error
    const stored: unknown = data?.renter_plans
    return Array.isArray(stored) ? stored.map((plan) => Plan.fromJson(row(plan))) : []
  }

  async updateRenterPlans(plans: readonly Plan[]): Promise<void> {
    const { data, error } = await this.client
      .from('admin_settings')
      .update({ renter_plans: plans })
      .eq('id', 1)
      .select('id')
    const failure = error ?? (data.length ? undefined : new Error('The settings were not changed: only admins may'))
    if (!failure) return
    log(`[SupabaseAdminService.updateRenterPlans] Error: ${errorText(failure)}`)
    throw failure
  }
}

export const adminServiceCell = atom((get) => new SupabaseAdminService(get(clientCell)))

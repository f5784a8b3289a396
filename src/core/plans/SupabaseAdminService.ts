import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { row, whole } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { acceptWithoutProcedure, lacksProcedure } from './acceptWithoutProcedure.ts'
import { Plan } from './Plan.ts'
import { planDays } from './planDays.ts'
import { isCustomPlan } from './resolvePlanByName.ts'
import type { SubscriptionRequest } from './SubscriptionRequest.ts'

/** A change of some values of a plan. The name can't be changed, since accounts refer to it. */
export type PlanChange = Partial<Omit<Plan, 'name'>>

const catalogue = (stored: unknown): Plan[] =>
  Array.isArray(stored) ? stored.map((plan) => Plan.fromJson(row(plan))) : []
export interface UserCounts {
  readonly total: number
  readonly active: number
  readonly clients: number
  readonly renters: number
  readonly admins: number
}

/** Reads and writes what admins decide: plans, and the requests for them. */
export class SupabaseAdminService {
  constructor(private readonly client: BackendClient) {}

  /**
   * The catalogue of plans, which everybody may read; empty when none was stored. Each change gives it a new version.
   */
  async loadRenterPlans(): Promise<{ readonly plans: Plan[]; readonly version: number }> {
    const { data, error } = await this.client
      .from('public_admin_settings')
      .select('renter_plans, renter_plans_hash')
      .eq('id', 1)
      .maybeSingle()
    if (error) throw error
    return { plans: catalogue(data?.renter_plans), version: whole(data?.renter_plans_hash) }
  }

  /** Stores the built-in plans if there are none. Plans that another admin has just stored stay. */
  async enterRenterPlans(plans: readonly Plan[]): Promise<void> {
    const { error } = await this.client
      .from('admin_settings')
      .update({ renter_plans: plans })
      .eq('id', 1)
      .eq('renter_plans', '[]')
    if (error) throw error
  }

  /** Changes some values of one plan, for everybody. Returns the new catalogue. */
  async changePlan(name: string, change: PlanChange): Promise<Plan[]> {
    const { data, error } = await this.client.rpc('admin_change_plan', { p_name: name, p_change: change })
    if (error) throw error
    return catalogue(data)
  }

  /** How many accounts there are, all and by kind. */
  async getUserCounts(): Promise<UserCounts> {
    const { data, error } = await this.client.rpc('admin_get_user_counts')
    if (error) throw error
    const counts = row(data)
    return {
      total: whole(counts.total),
      active: whole(counts.active),
      clients: whole(counts.clients),
      renters: whole(counts.renters),
      admins: whole(counts.admins),
    }
  }

  /** Gives a user a plan from now on. A plan that was made for this user alone is stored in the user's account. */
  async adminActivatePlan(userId: string, plan: Plan, days: number): Promise<void> {
    const { error } = await this.client.rpc('admin_activate_plan', {
      p_user_id: userId,
      p_plan_name: plan.name,
      p_days: days,
      ...(isCustomPlan(plan.name) && { p_plan: plan }),
    })
    if (error) throw error
  }

  /**
   * Starts the plan that an owner has asked for, and notifies the owner. The stored plan says how long it runs; `plan`
   * is only used on older backends, which lack the function.
   */
  async acceptSubscriptionRequest(
    request: SubscriptionRequest,
    adminId: string,
    plan: Plan | undefined,
  ): Promise<void> {
    const { error } = await this.client.rpc('admin_accept_subscription_request', {
      p_request_id: request.id,
      p_user_id: request.userId,
      p_plan_name: request.plan,
      p_days: 0,
      ...(adminId && { p_admin_id: adminId }),
    })
    if (!error) return
    if (!lacksProcedure(error)) {
      log(`[SupabaseAdminService.acceptSubscriptionRequest] RPC error (not "missing function"): ${errorText(error)}`)
      throw error
    }
    if (!plan) throw new AppError('الخطة غير موجودة')
    const days = planDays(plan, plan.days)
    const activate = () => this.adminActivatePlan(request.userId, plan, days)
    await acceptWithoutProcedure(this.client, { request, adminId, days, activate })
  }

  async rejectSubscriptionRequest(
    { id, userId, plan }: SubscriptionRequest,
    adminId: string,
    reason: string,
  ): Promise<void> {
    const { error } = await this.client.rpc('admin_reject_subscription_request', {
      p_request_id: id,
      p_user_id: userId,
      p_plan_name: plan,
      ...(adminId && { p_admin_id: adminId }),
      ...(reason && { p_reason: reason }),
    })
    if (!error) return
    log(`[SupabaseAdminService.rejectSubscriptionRequest] RPC error: ${errorText(error)}`)
    throw error
  }

  /** Gives the owner the plan from before the acceptance again, and notifies the owner. */
  async rollbackSubscriptionAccept({ id }: SubscriptionRequest): Promise<void> {
    const { error } = await this.client.rpc('admin_undo_subscription_accept', { p_request_id: id })
    if (error) throw error
  }
}

export const adminServiceCell = atom((get) => new SupabaseAdminService(get(clientCell)))

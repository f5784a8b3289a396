import type { BackendClient } from '../backend/BackendClient.ts'
import { isMissingFunction } from '../backend/refusals.ts'
import { AppError } from '../tools/AppError.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { countedAfter } from '../tools/counted.ts'
import { log } from '../tools/log.ts'
import type { SubscriptionRequest } from './SubscriptionRequest.ts'

const day = 86_400_000
const tag = '[SupabaseAdminService.acceptSubscriptionRequest]'

/**
 * True if the error means that the backend lacks the function that accepts requests. An error without a code is
 * recognised by its text.
 */
export function lacksProcedure(error: { readonly code: string; readonly message: string }): boolean {
  if (error.code) return isMissingFunction(error)
  const signs = ['admin_accept_subscription_request', 'Could not find the function', 'does not exist', '404']
  return signs.some((sign) => error.message.includes(sign))
}

interface Acceptance {
  readonly request: SubscriptionRequest
  readonly adminId: string
  readonly days: number
  readonly activate: () => Promise<void>
}

/**
 * Only for older backends, which lack the function that accepts a request: does its work step by step. Ours has it, so
 * a change of the rules belongs there.
 */
export async function acceptWithoutProcedure(
  client: BackendClient,
  { request, adminId, days, activate }: Acceptance,
): Promise<void> {
  const change = async (from: string, values: object) => {
    const table = client.from('subscription_requests')
    const { data, error } = await table.update(values).eq('id', request.id).eq('status', from).select('id')
    if (error) throw error
    if (!data.length) throw new AppError('تغيّرت حالة الطلب بالفعل')
  }

  const { data: before, error } = await client
    .from('app_users')
    .select('subscription_plan, subscription_days_left, plan_expires_at, subscription_activated_at, custom_plan')
    .eq('id', request.userId)
    .maybeSingle()
  if (error) throw error
  const now = new Date()
  await change('pending', {
    status: 'accepted',
    reviewed_by: adminId || null,
    reviewed_at: now,
    accepted_at: now,
    plan_expires_at: new Date(+now + days * day),
    previous_plan: before?.subscription_plan ?? null,
    previous_days_left: before?.subscription_days_left ?? null,
    previous_plan_expires_at: before?.plan_expires_at ?? null,
    previous_subscription_activated_at: before?.subscription_activated_at ?? null,
    previous_custom_plan: before?.custom_plan ?? null,
  })
  try {
    await activate()
  } catch (error) {
    log(`${tag} activate plan error: ${errorText(error)} — rolling back request status`)
    await attempt(`${tag} rollback request error: `, () =>
      change('accepted', { status: 'pending', reviewed_by: null, reviewed_at: null, accepted_at: null }),
    )
    throw error
  }
  // The acceptance gets the time at which the plan began: if it were older, it could not be taken back.
  await attempt(`${tag} update request error: `, async () => {
    const user = await client.from('app_users').select('subscription_activated_at').eq('id', request.userId).single()
    if (user.error) throw user.error
    await change('accepted', { accepted_at: user.data.subscription_activated_at })
  })
  await attempt(`${tag} notification error: `, async () => {
    const { error } = await client.from('notifications').insert({
      target_user_id: request.userId,
      title: 'تم تفعيل خطتك!',
      body: `تم قبول طلبك لخطة ${request.plan}. الخطة مفعلة لمدة ${countedAfter(days, 'يوم')}.`,
      type: 'subscription',
      is_read: false,
    })
    if (error) throw error
  })
}

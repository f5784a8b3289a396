import type { SubscriptionRequest } from '../../core/plans/SubscriptionRequest.ts'

export const pendingRefusal = 'لديك بالفعل طلب اشتراك قيد الانتظار. يرجى الانتظار حتى تتم مراجعته.'
const hourlyRefusal = 'لقد تجاوزت الحد الأقصى للطلبات (5 في الساعة). يرجى الانتظار قبل المحاولة مرة أخرى.'

const hour = 3_600_000

/** Why an owner without a running plan may not ask for one now: said before he transfers money. */
export function refusalOfRequest(requests: readonly SubscriptionRequest[]): string | undefined {
  if (requests.some(({ status }) => status === 'pending')) return pendingRefusal
  const recent = requests.filter(({ createdAt }) => createdAt && +createdAt > Date.now() - hour)
  return recent.length >= 5 ? hourlyRefusal : undefined
}

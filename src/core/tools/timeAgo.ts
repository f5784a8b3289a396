import { countedAfter } from './counted.ts'

/**
 * How much time has passed, in whole numbers. A time that is in the future by this phone's clock counts as now. Screens
 * take the present from `minuteCell`.
 */
function passedSince(time: Date, now: number) {
  const minutes = Math.max(0, Math.trunc((now - +time) / 60_000))
  const hours = Math.trunc(minutes / 60)
  return { minutes, hours, days: Math.trunc(hours / 24) }
}

/** "منذ 5د", "منذ 3س", "منذ 2ي" */
export function notificationTimeAgo(time: Date, now: number): string {
  const { minutes, hours, days } = passedSince(time, now)
  if (minutes < 60) return `منذ ${minutes}د`
  return hours < 24 ? `منذ ${hours}س` : `منذ ${days}ي`
}

/** "الآن", "منذ 5 دقائق", "منذ 3 ساعات", "منذ يومين" */
export function broadcastTimeAgo(time: Date, now: number): string {
  const { minutes, hours, days } = passedSince(time, now)
  if (minutes < 1) return 'الآن'
  if (minutes < 60) return `منذ ${countedAfter(minutes, 'دقيقة')}`
  return `منذ ${hours < 24 ? countedAfter(hours, 'ساعة') : countedAfter(days, 'يوم')}`
}

/** "الآن", "5د", "3س", "2ي", and "قديم" after a week */
export function compactTimeAgo(time: Date | null, now: number): string {
  const { minutes, hours, days } = passedSince(time ?? new Date(now), now)
  if (minutes < 1) return 'الآن'
  if (minutes < 60) return `${minutes}د`
  if (hours < 24) return `${hours}س`
  return days < 7 ? `${days}ي` : 'قديم'
}

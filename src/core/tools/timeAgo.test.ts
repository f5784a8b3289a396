import { expect, test } from 'vitest'
import { broadcastTimeAgo, compactTimeAgo, notificationTimeAgo } from './timeAgo.ts'

test.each([
  [-5, 'منذ 0د', 'الآن', 'الآن'],
  [59, 'منذ 59د', 'منذ 59 دقيقة', '59د'],
  [60, 'منذ 1س', 'منذ ساعة واحدة', '1س'],
  [24 * 60 - 1, 'منذ 23س', 'منذ 23 ساعة', '23س'],
  [24 * 60, 'منذ 1ي', 'منذ يوم واحد', '1ي'],
  [7 * 24 * 60, 'منذ 7ي', 'منذ 7 أيام', 'قديم'],
])('%i minutes ago', (minutes, notification, broadcast, compact) => {
  const now = Date.now()
  const time = new Date(now - minutes * 60_000 - 5000)
  expect([notificationTimeAgo(time, now), broadcastTimeAgo(time, now), compactTimeAgo(time, now)]).toEqual([
    notification,
    broadcast,
    compact,
  ])
})

import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { startWorld, type World } from '../../../supabase/tests/startWorld.ts'
import { createBackendClient } from './BackendClient.ts'
import { watchTable } from './watchTable.ts'

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world.close())
afterEach(() => {
  vi.useRealTimers()
})

test('a page that is hidden while its token runs out still hears of changes', async () => {
  const { backend, put } = world
  const client = createBackendClient(backend.address(), backend.keys.publicKey, {
    // A hidden page asks for no new token by itself.
    auth: { autoRefreshToken: false },
    realtime: { heartbeatIntervalMs: 300 },
  })
  const { data } = await client.auth.signUp({ email: 'lina@example.org', password: 'secret-123' })
  if (!data.session) throw new Error('Not signed in')
  const { id } = await put('app_users', { id: data.session.user.id, name: 'لينا', email: 'lina@example.org' })

  // Until the channel is there the clock stands still, four seconds before the end.
  vi.setSystemTime((data.session.expires_at ?? 0) * 1000 - 4000)
  const heard: unknown[] = []
  const { stop } = watchTable({
    client,
    table: 'notifications',
    filter: `target_user_id=eq.${id}`,
    onChange: ({ title }) => heard.push(title),
    catchUp: () => {},
    ended: new AbortController().signal,
  })
  await expect.poll(() => client.getChannels()[0]?.state).toBe('joined')
  await new Promise((resolve) => setTimeout(resolve, 4500))
  await put('notifications', { target_user_id: id, title: 'طلب حجز جديد' })
  await expect.poll(() => heard, { timeout: 10_000 }).toEqual(['طلب حجز جديد'])
  stop()
})

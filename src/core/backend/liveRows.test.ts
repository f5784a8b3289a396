import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startWorld, type World } from '../../../supabase/tests/startWorld.ts'
import { liveRows } from './liveRows.ts'
import { text, whole } from './row.ts'
import { openSession } from './session.ts'

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world.close())

test('a list of 2,500 rows is read whole, then follows each change by that row alone', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  const owner = await world.person('كريم')
  const admin = await world.person('سامية', { role: 'admin' })
  await world.backend.database.pg.query(
    `insert into subscription_requests (user_id, plan, price_da, status)
     select $1, 'Pro', price, 'rejected' from generate_series(1, 2500) as price`,
    [owner.id],
  )
  const asked: string[] = []
  let isDown = false
  const { app } = await world.anotherPhone(admin, async (input, init) => {
    asked.push(decodeURIComponent(String(input)).split('?')[1] ?? '')
    return isDown ? Response.json({ message: 'down' }, { status: 400 }) : fetch(input, init)
  })

  const prices = liveRows({
    table: 'subscription_requests',
    fromRow: (row) => ({ id: text(row.id), price: whole(row.price_da) }),
    order: (one, other) => other.price - one.price,
  })
  const store = openSession(app)
  const leave = store.sub(prices, () => {})
  const list = () => store.get(prices).value ?? []
  await expect.poll(() => list().length, { timeout: 20_000 }).toBe(2500)
  expect(list().at(-1)?.price).toBe(1)

  // The channel has connected meanwhile, and has had the list read once more.
  await expect.poll(() => asked.filter((query) => !query.includes('id=gt')).length, { timeout: 10_000 }).toBe(2)
  await expect.poll(() => asked.length, { timeout: 10_000 }).toBe(6)
  const first = list()[0]
  const change = (price: number) =>
    world.backend.database.pg.query('update subscription_requests set price_da = $1 where id = $2', [price, first?.id])
  await change(0)
  await expect.poll(() => list().at(-1), { timeout: 5000 }).toEqual({ id: first?.id, price: 0 })
  expect(asked.slice(6)).toEqual([`select=*&id=in.(${first?.id})`])

  isDown = true
  await change(7000)
  await expect.poll(() => store.get(prices).reading, { timeout: 5000 }).toBe('failed')
  expect(list()).toHaveLength(2500)
  isDown = false
  await world.backend.database.pg.query('delete from subscription_requests where price_da = 1')
  await expect.poll(() => list().length, { timeout: 10_000 }).toBe(2499)
  expect(list()[0]).toEqual({ id: first?.id, price: 7000 })

  const { length } = asked
  vi.stubGlobal('navigator', { onLine: false })
  await store.set(prices)
  vi.unstubAllGlobals()
  expect(store.get(prices).reading).toBe('failed')
  expect(asked).toHaveLength(length)
  leave()
})

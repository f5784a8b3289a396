import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startWorld, type World } from '../../../supabase/tests/startWorld.ts'
import { openSession } from '../backend/session.ts'
import { AppUser } from '../people/AppUser.ts'
import { authControllerCell } from '../people/AuthController.ts'
import { ownerBusinessCell } from './ownerBusinessCell.ts'
import { businessStatistics } from './ownerStatistics.ts'

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world.close())
beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
})

test('an owner with thousands of finished stays sees them all', async () => {
  const [owner, guest] = [await world.person('كريم', { role: 'renter' }), await world.person('أمينة')]
  const house = await world.house(owner)
  const { pg } = world.backend.database
  await pg.query(
    `insert into public.past_bookings (id, house_id, guest_id, owner_id, check_in, check_out, total_price, status)
     select gen_random_uuid(), $1, $2, $3, date '2026-01-01' + n % 300, date '2026-01-02' + n % 300, n,
       case when n % 5 = 0 then 'cancelled' else 'completed' end
     from generate_series(1, 2500) n`,
    [house, guest.id, owner.id],
  )
  await world.booking(guest, owner, house)

  const store = openSession(owner.app)
  await store.get(authControllerCell).loadUserData(AppUser.fromJson({ id: owner.id }))
  const leave = store.sub(ownerBusinessCell, () => {})
  await expect.poll(() => store.get(ownerBusinessCell).reading).toBe('done')
  const { value } = store.get(ownerBusinessCell)
  const { rows } = await pg.query<{ revenue: number; count: number }>(
    `select sum(total_price) filter (where status = 'completed')::int as revenue, count(*)::int as count
     from public.all_bookings where owner_id = $1`,
    [owner.id],
  )
  const figures = value && businessStatistics(value, [], 2026)
  expect(figures).toMatchObject({ revenue: rows[0]?.revenue, bookings: 2501 })
  expect(figures?.monthlyRevenue.reduce((sum, month) => sum + month)).toBe(rows[0]?.revenue)
  leave()
})

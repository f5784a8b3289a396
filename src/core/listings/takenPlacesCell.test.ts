import { afterAll, expect, test, vi } from 'vitest'
import { clearSession, openSession } from '../backend/session.ts'
import { AppUser } from '../people/AppUser.ts'
import { authControllerCell } from '../people/AuthController.ts'
import { testClient } from '../testing/testClient.ts'
import { addDays, dayText } from '../tools/days.ts'
import { refreshPlaces } from './refreshPlaces.ts'
import { takenPlacesCell } from './takenPlacesCell.ts'

vi.spyOn(console, 'info').mockReturnValue()
afterAll(clearSession)

const listings = [
  { id: 'free' },
  { id: 'free too', owner_plan_name: 'FREE' },
  { id: 'paid', owner_plan_name: 'Pro' },
  { id: 'off', owner_plan_name: 'Pro', is_enabled: false },
  { id: 'sold', owner_plan_name: 'Pro', is_sold: true },
  { id: 'asked for', owner_plan_name: 'Pro' },
  { id: 'once asked for', owner_plan_name: 'Pro' },
  { id: 'asked for, then offered for sale', owner_plan_name: 'Pro', listing_type: 'sell' },
  { id: 'lived in', owner_plan_name: 'Pro' },
  { id: 'left today' },
  { id: 'blocked today' },
  { id: 'left yesterday' },
]
const stay = { check_in: '2999-01-01', check_out: '2999-01-03', owner_id: 'me' }
const bookings = [
  { id: '1', house_id: 'asked for', status: 'pending', ...stay },
  { id: '2', house_id: 'once asked for', status: 'refused', ...stay },
  { id: '3', house_id: 'asked for, then offered for sale', status: 'pending', ...stay },
]
const day = (offset: number) => dayText(addDays(new Date(), offset))
const busy_days = [
  { house_id: 'lived in', check_in: day(-3), check_out: day(1), kind: 'stay' },
  { house_id: 'left today', check_in: day(-1), check_out: day(0), kind: 'stay' },
  { house_id: 'blocked today', check_in: day(0), check_out: day(1), kind: 'block' },
  { house_id: 'left yesterday', check_in: day(-2), check_out: day(-1), kind: 'stay' },
]

test('a listing takes a place of its plan while it is on and has no guest', async () => {
  const houses = listings.map((house) => ({ ...house, owner_id: 'me' }))
  const rows: Record<string, unknown> = { houses, bookings, busy_days }
  const store = openSession(testClient(async (url) => Response.json(rows[String(url).split(/[/?]/)[5] ?? ''] ?? [])))
  await store.get(authControllerCell).loadUserData(AppUser.fromJson({ id: 'me' }))
  expect(await refreshPlaces(store)).toBe(true)

  const count = store.get(takenPlacesCell)
  expect([count(), count('paid'), count('sold')]).toEqual([
    { free: 4, paid: 3, paidRentals: 2 },
    { free: 4, paid: 2, paidRentals: 1 },
    { free: 4, paid: 3, paidRentals: 2 },
  ])
})

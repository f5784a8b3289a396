import { afterAll, expect, test, vi } from 'vitest'
import { clearSession, openSession } from '../backend/session.ts'
import { bookingControllerCell } from '../bookings/BookingController.ts'
import { ownListingsControllerCell } from '../houses/OwnListingsController.ts'
import { AppUser } from '../people/AppUser.ts'
import { authControllerCell } from '../people/AuthController.ts'
import { testClient } from '../testing/testClient.ts'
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
]
const stay = { check_in: '2999-01-01', check_out: '2999-01-03', owner_id: 'me' }
const bookings = [
  { id: '1', house_id: 'asked for', status: 'pending', ...stay },
  { id: '2', house_id: 'once asked for', status: 'refused', ...stay },
  { id: '3', house_id: 'asked for, then offered for sale', status: 'pending', ...stay },
]

test('a listing takes a place of its plan while it is on and nobody awaits it', async () => {
  const rows: Record<string, unknown> = { houses: listings.map((house) => ({ ...house, owner_id: 'me' })), bookings }
  const store = openSession(testClient(async (url) => Response.json(rows[String(url).split(/[/?]/)[5] ?? ''] ?? [])))
  await store.get(authControllerCell).loadUserData(AppUser.fromJson({ id: 'me' }))
  await store.get(ownListingsControllerCell).refresh({ force: true })
  await store.get(bookingControllerCell).reload('me')

  const count = store.get(takenPlacesCell)
  expect([count(), count('paid'), count('sold')]).toEqual([
    { free: 2, paid: 3, paidRentals: 2 },
    { free: 2, paid: 2, paidRentals: 1 },
    { free: 2, paid: 3, paidRentals: 2 },
  ])
})

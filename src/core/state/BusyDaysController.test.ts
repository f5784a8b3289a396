import { afterAll, beforeAll, expect, test } from 'vitest'
import { day, type Resident, startWorld, type World } from '../../../supabase/tests/startWorld.ts'
import { busyDaysControllerCell, busyRangesCell } from './BusyDaysController.ts'
import { openSession } from './session.ts'

let world: World
let owner: Resident
let guest: Resident
beforeAll(async () => {
  world = await startWorld()
  owner = await world.person('Karim', { role: 'renter' })
  guest = await world.person('Lina')
})
afterAll(() => world.close())

test('a decision is seen at once, a repeated question within seconds is not asked', async () => {
  const house = await world.house(owner)
  const now = { check_in: day(0), check_out: day(2) }
  const booking = await world.booking(guest, owner, house, now)
  const store = openSession((await world.person('Samir')).app)
  const busyDays = store.get(busyDaysControllerCell)
  const taken = () => store.get(busyRangesCell).map((range) => range.checkIn)

  await busyDays.refreshToday()
  expect(taken()).toEqual([])
  await owner.app.from('bookings').update({ status: 'active' }).eq('id', booking)
  await busyDays.refreshToday()
  expect(taken()).toEqual([])
  await busyDays.reload(house)
  expect(taken()).toEqual([day(0)])

  await owner.app.from('bookings').update({ status: 'refused' }).eq('id', booking)
  await busyDays.reload(house)
  expect(taken()).toEqual([])
})

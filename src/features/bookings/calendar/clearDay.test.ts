import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startWorld, type World } from '../../../../supabase/tests/startWorld.ts'
import { bookingsCell } from '../../../core/bookings/BookingController.ts'
import { bookingStatus, refreshBookings } from '../../../core/testing/bookings.ts'
import { phoneOf } from '../../../core/testing/phoneOf.ts'
import { addDays, dayText } from '../../../core/tools/days.ts'
import { clearDay, isCleared } from './clearDay.ts'
import { monthDays, monthGroups } from './monthDays.ts'

vi.hoisted(() => vi.stubGlobal('location', new URL('https://tavelo.example')))

let world: World
beforeAll(async () => {
  world = await startWorld()
  vi.spyOn(console, 'info').mockReturnValue()
})
afterAll(() => world.close())

test.each([
  ['does not arrive', false],
  ['arrives, but its answers get lost', true],
])(
  'a day on which two guests change is cleared. If the second refusal %s, the owner reads the truth',
  async (_, arrives) => {
    const owner = await world.person('كريم', { role: 'renter' })
    const house = await world.house(owner)
    const day = addDays(new Date(), 40)
    const stay = async (name: string, from: number, to: number) => {
      const dates = { check_in: dayText(addDays(day, from)), check_out: dayText(addDays(day, to)) }
      return world.booking(await world.person(name), owner, house, { status: 'active', ...dates })
    }
    const ids = [await stay('أمينة', -2, 0), await stay('سعاد', 0, 2)]
    const phone = await phoneOf(
      await world.anotherPhone(owner, async (input, init) => {
        const isSecond = init?.method === 'PATCH' && String(input).includes(`id=eq.${ids[1]}`)
        const answer = isSecond && !arrives ? undefined : await fetch(input, init)
        if (!answer || isSecond) throw new DOMException('no network', 'AbortError')
        return answer
      }),
    )
    await refreshBookings(phone)
    const state = monthDays(monthGroups(day, { stays: phone.get(bookingsCell), blocks: [] })).get(day.getDate())
    if (!state) throw new Error('The day is free')

    const cleared = clearDay(phone, state, () => refreshBookings(phone))
    if (arrives) expect(await cleared).toBe(true)
    else await expect(cleared).rejects.toThrow()
    expect(state.cleared.map((booking) => isCleared(phone, booking))).toEqual([true, arrives])
    expect(await bookingStatus(world, ids[1] ?? '')).toBe(arrives ? 'refused' : 'active')
  },
)

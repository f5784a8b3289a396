import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type Resident, startWorld, type World } from '../../../supabase/tests/startWorld.ts'
import type { Store } from '../../core/backend/session.ts'
import type { Booking } from '../../core/bookings/Booking.ts'
import { bookingControllerCell, bookingsCell } from '../../core/bookings/BookingController.ts'
import { bookingWatcherCell } from '../../core/bookings/bookingWatcherCell.ts'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { bookingStatus, refreshBookings } from '../../core/testing/bookings.ts'
import { emptyDevice } from '../../core/testing/emptyDevice.ts'
import { phoneOf } from '../../core/testing/phoneOf.ts'
import { snackBarCell } from '../messages/snackBars.ts'
import { acceptBookingFromUi } from './acceptBookingFromUi.ts'
import { rejectBookingFromUi } from './rejectBookingFromUi.ts'
import { rollbackBookingFromUi } from './rollbackBookingFromUi.ts'
import { tellOfLostAnswers } from './tellOnceDecided.ts'

vi.hoisted(() => vi.stubGlobal('location', new URL('https://tavelo.example')))

let world: World
let owner: Resident
let guest: Resident
beforeAll(async () => {
  world = await startWorld()
  owner = await world.person('كريم', { role: 'renter' })
  guest = await world.person('أمينة')
  vi.spyOn(console, 'info').mockReturnValue()
})
afterAll(() => world.close())

const message = () => deviceStore.get(snackBarCell)?.message

/** A request, and the owner's phone on which accepting it has just failed. */
async function acceptWithoutAnswer({ arrives }: { arrives: boolean }) {
  const id = await world.booking(guest, owner, await world.house(owner))
  let isDown = false
  const network: typeof fetch = async (input, init) => {
    if (!isDown) return fetch(input, init)
    if (arrives) await fetch(input, init)
    throw new DOMException('no network', 'AbortError')
  }
  const phone = await phoneOf(await world.anotherPhone(owner, network))
  await refreshBookings(phone)
  const [booking] = phone.get(bookingsCell).filter((listed) => listed.id === id)
  if (!booking) throw new Error('The request is not in the list')
  isDown = true
  await acceptBookingFromUi(phone, id)
  expect(message()).toBe('فشل قبول الحجز: تحقق من اتصالك بالإنترنت')
  const restore = () => {
    isDown = false
  }
  return { booking, phone, restore }
}

interface Try {
  readonly booking: Booking
  readonly phone: Store
  readonly restore: () => void
}
const late = 'تم قبول الحجز! العميل: أمينة'

test.each<[string, boolean, string, (done: Try) => unknown]>([
  ['the network returns', true, late, ({ restore }) => restore()],
  [
    'he opens the app again',
    true,
    late,
    async () => {
      const phone = await phoneOf(owner)
      tellOfLostAnswers(phone)
      phone.sub(bookingWatcherCell, () => {})
    },
  ],
  [
    'he tries again',
    true,
    'تم قبول الحجز!',
    ({ booking, phone, restore }) => {
      restore()
      return acceptBookingFromUi(phone, booking.id)
    },
  ],
  [
    'he refuses the same request',
    true,
    'سبق قبول هذا الحجز',
    async ({ booking, phone, restore }) => {
      restore()
      await rejectBookingFromUi(phone, booking, 'صيانة')
    },
  ],
  [
    'his acceptance has not arrived, and he accepts on another phone',
    false,
    late,
    async ({ booking, phone, restore }) => {
      restore()
      await owner.app.from('bookings').update({ status: 'active' }).eq('id', booking.id).throwOnError()
      await refreshBookings(phone)
    },
  ],
])(
  'an owner gets no answer when he accepts a request. When %s, he is told that it is accepted',
  async (_, arrives, told, act) => {
    emptyDevice()
    const done = await acceptWithoutAnswer({ arrives })
    await act(done)
    await expect.poll(message, { timeout: 9000 }).toBe(told)
    expect(await bookingStatus(world, done.booking.id)).toBe('active')
  },
)

test('a request that did not arrive can be refused after a failed acceptance', async () => {
  emptyDevice()
  const { booking, phone, restore } = await acceptWithoutAnswer({ arrives: false })
  restore()
  await rejectBookingFromUi(phone, booking, 'صيانة')
  expect(message()).toBe('تم إرسال سبب الرفض إلى أمينة')
  expect(await bookingStatus(world, booking.id)).toBe('refused')
})

test.each<[string, string, (phone: Store, booking: Booking, onEnd: () => void) => Promise<void>, string, string]>([
  [
    'a refusal',
    'pending',
    (phone, booking, onEnd) => rejectBookingFromUi(phone, booking, 'صيانة', onEnd),
    'فشل رفض الحجز: ',
    'تم رفض الحجز. العميل: أمينة',
  ],
  [
    'a withdrawn acceptance',
    'active',
    (phone, { id }) => rollbackBookingFromUi(phone, id),
    'فشل التراجع: ',
    'تم التراجع عن القبول. العميل: أمينة',
  ],
])('%s whose answer got lost ends later, and the owner reads that', async (_, status, decide, failure, told) => {
  emptyDevice()
  const id = await world.booking(guest, owner, await world.house(owner), { status })
  let isDown = false
  const phone = await phoneOf(
    await world.anotherPhone(owner, async (input, init) => {
      if (!isDown) {
        const answer = await fetch(input, init)
        if (init?.method !== 'PATCH') return answer
      }
      isDown = true
      throw new DOMException('no network', 'AbortError')
    }),
  )
  await refreshBookings(phone)
  const [booking] = phone.get(bookingsCell).filter((listed) => listed.id === id)
  const onEnd = vi.fn()
  await decide(phone, booking as Booking, onEnd)
  expect(message()).toBe(`${failure}تحقق من اتصالك بالإنترنت`)
  expect(onEnd).not.toHaveBeenCalled()
  isDown = false
  // Another phone of the owner's puts a refused request away, so it is missing in the next list.
  await owner.app.from('bookings').delete().eq('id', id).throwOnError()
  await refreshBookings(phone)
  await expect.poll(message, { timeout: 9000 }).toBe(told)
  expect(onEnd).toHaveBeenCalledTimes(status === 'pending' ? 1 : 0)
})

test('an owner whose list already shows the acceptance does not read that it has failed', async () => {
  emptyDevice()
  const id = await world.booking(guest, owner, await world.house(owner))
  const phone = await phoneOf(
    await world.anotherPhone(owner, async (input, init) => {
      if (init?.method !== 'PATCH') return fetch(input, init)
      await fetch(input, init)
      // The live channel still works, and reports the change before the second try.
      void phone.get(bookingControllerCell).catchUp(owner.id)
      throw new DOMException('no network', 'AbortError')
    }),
  )
  await refreshBookings(phone)
  await acceptBookingFromUi(phone, id)
  expect(message()).toBe(late)
})

test('an owner who has read that a request is accepted is not told again when he opens the app', async () => {
  emptyDevice()
  const id = await world.booking(guest, owner, await world.house(owner))
  let isDown = false
  const phone = await phoneOf(
    await world.anotherPhone(owner, async (input, init) => {
      if (isDown) throw new DOMException('no network', 'AbortError')
      // The acceptance gets its answer. The guest is not told before the next start.
      isDown = init?.method === 'PATCH'
      return fetch(input, init)
    }),
  )
  await refreshBookings(phone)
  await acceptBookingFromUi(phone, id)
  expect(message()).toBe('تم قبول الحجز!')

  const next = await phoneOf(owner)
  tellOfLostAnswers(next)
  next.sub(bookingWatcherCell, () => {})
  const notices = () => guest.app.from('booking_notifications').select('type').eq('booking_id', id)
  await expect.poll(async () => (await notices()).data).toEqual([{ type: 'active' }])
  expect(message()).toBe('تم قبول الحجز!')
})

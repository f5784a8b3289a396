import { beforeEach, expect, test, vi } from 'vitest'
import { testClient } from '../testing/testClient.ts'
import { Booking } from './Booking.ts'
import { SupabaseBookingService } from './SupabaseBookingService.ts'

/** The rows that each table answers; one that is missing here fails. */
let tables: Record<string, object[]>
let written: string[]

const answer = async (input: RequestInfo | URL, init?: RequestInit) => {
  const table = new URL(input instanceof Request ? input.url : input).pathname.split('/v1/')[1] ?? ''
  if (init?.method !== 'GET') written.push(table)
  const rows = tables[table]
  if (!rows) return Response.json({ code: 'PGRST202', message: `no ${table}` }, { status: 404 })
  return Response.json(init?.method === 'PATCH' ? rows[0] : rows)
}
const service = new SupabaseBookingService(testClient(answer))

const booking = Booking.fromJson({ id: 'new', house_id: 'home', check_in: '2026-05-06', check_out: '2026-05-08' })
const days = (from: number, to: number) => [{ id: 'old', check_in: `2026-05-0${from}`, check_out: `2026-05-0${to}` }]

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
  written = []
})

test.each([
  ['a stay until the day of arrival', { bookings: days(3, 6), calendar_blocks: [] }, false],
  ['a stay of one night on the day of arrival', { bookings: days(6, 6), calendar_blocks: [] }, true],
  ['a block whose last day is that of arrival', { bookings: [], calendar_blocks: days(3, 6) }, true],
  ['a block from the day of departure', { bookings: [], calendar_blocks: days(8, 9) }, false],
  [
    'days that cannot be read',
    { bookings: [{ id: 'old', check_in: '?', check_out: null }], calendar_blocks: [] },
    false,
  ],
  ['a block, while the stays cannot be read', { calendar_blocks: days(7, 7) }, true],
  ['a stay, while the blocks cannot be read', { bookings: days(7, 8) }, true],
])('a stay from the 6th to the 8th against %s', async (_, answers, clashes) => {
  tables = answers
  expect(await service.hasActiveBookingConflict(booking)).toBe(clashes)
})

test('without the stays nobody can say that the days are free', async () => {
  tables = { calendar_blocks: [] }
  await expect(service.hasActiveBookingConflict(booking)).rejects.toMatchObject({ code: 'PGRST202' })
})

test('an accepted booking has a code, and keeps it where the backend lacks the function for it', async () => {
  tables = { bookings: [{ id: 'new' }], qr_codes: [], booking_notifications: [] }
  expect(await service.acceptBookingWithQR(booking)).toMatch(/^QR-new-\d{13}$/)
  await expect.poll(() => written).toContain('qr_codes')
  expect(written.sort()).toEqual(['booking_notifications', 'bookings', 'qr_codes', 'rpc/store_qr_code'])
})

import { atom } from 'jotai/vanilla'
import { attempt, errorText } from '../attempt.ts'
import { newQrText } from '../bookingQrText.ts'
import { addDays, dayText } from '../days.ts'
import { log } from '../log.ts'
import { Booking, type Stay } from '../records/Booking.ts'
import type { BookingStatus } from '../records/BookingStatus.ts'
import { parseDateTimeValue } from '../records/values.ts'
import { clientCell } from '../state/session.ts'
import type { BackendClient } from './BackendClient.ts'
import { readAllRows } from './readAllRows.ts'

/** What one party of a booking is told about it. */
export interface BookingNotification {
  readonly bookingId: string
  readonly userId: string
  readonly type: 'active' | 'refused' | 'expired' | 'cancelled'
  readonly message: string
}

/** The table of bookings and what hangs on it. */
export class SupabaseBookingService {
  constructor(private readonly client: BackendClient) {}

  getBookingsAsGuest(userId: string): Promise<Booking[]> {
    return this.bookingsOf('guest_id', userId)
  }

  getBookingsAsOwner(userId: string): Promise<Booking[]> {
    return this.bookingsOf('owner_id', userId)
  }

  private async bookingsOf(party: 'guest_id' | 'owner_id', userId: string): Promise<Booking[]> {
    const rows = await readAllRows((from, to) =>
      this.client.from('bookings').select('*').eq(party, userId).order('created_at').order('id').range(from, to),
    )
    return rows.map(Booking.fromJson)
  }

  /** Also one that a party has put away; none when there is no such one, or it is other people's. */
  async getBookingById(id: string): Promise<Booking | undefined> {
    const [booking] = await this.getBookingsById([id])
    return booking
  }

  async getBookingsById(ids: readonly string[]): Promise<Booking[]> {
    const { data, error } = await this.client.from('all_bookings').select('*').in('id', ids)
    if (error) throw error
    return data.map(Booking.fromJson)
  }

  /** Raises when the booking is gone, or does not stand as `from` says any more. */
  async updateBookingStatus(id: string, status: BookingStatus, from?: BookingStatus): Promise<void> {
    const update = this.client.from('bookings').update({ status }).eq('id', id)
    const { data, error } = await (from ? update.eq('status', from) : update).select('id')
    if (error) throw error
    if (!data.length) throw new Error(`The booking did not become ${status}: it is gone, or has changed meanwhile`)
  }

  /** Puts a finished booking away; its code goes with it. False when the backend has kept it, or had none. */
  async deleteBooking(id: string): Promise<boolean> {
    const { data, error } = await this.client.from('bookings').delete().eq('id', id).select('id')
    if (error) {
      log(`[SupabaseBookingService.deleteBooking] Error: ${errorText(error)}`)
      throw error
    }
    const deleted = data.length > 0
    log(
      deleted
        ? `[SupabaseBookingService.deleteBooking] ✅ Booking ${id} and related records deleted`
        : `[SupabaseBookingService.deleteBooking] ⚠️ Booking ${id} NOT deleted — RLS may be blocking (0 rows returned)`,
    )
    return deleted
  }

  /** The database sets the time, and puts the message into the list that the user reads. */
  async insertBookingNotification(notification: BookingNotification): Promise<void> {
    await this.notify('[SupabaseBookingService.insertBookingNotification] failed: ', notification)
  }

  private notify(failure: string, { bookingId, userId, type, message }: BookingNotification): Promise<unknown> {
    return attempt(failure, async () => {
      const row = { booking_id: bookingId, user_id: userId, type, message }
      const { error } = await this.client.from('booking_notifications').insert(row)
      if (error) throw error
    })
  }

  /** Is the house taken on days of this stay? Days that the owner has blocked count too. */
  async hasActiveBookingConflict(booking: Booking): Promise<boolean> {
    const daysTaken = (table: 'bookings' | 'calendar_blocks') =>
      this.client.from(table).select('id, check_in, check_out').eq('house_id', booking.houseId)
    const [stays, blocks] = await Promise.all([
      daysTaken('bookings').in('status', ['active', 'accepted', 'checkedIn', 'checked_in']).neq('id', booking.id),
      daysTaken('calendar_blocks'),
    ])

    const name = '[SupabaseBookingService.hasActiveBookingConflict]'
    if (stays.error) log(`${name} Booking query error: ${errorText(stays.error)}`)
    if (blocks.error) log(`${name} Calendar blocks query error (table may not exist): ${errorText(blocks.error)}`)

    const stay = stays.data?.find((row) => overlaps(booking, row.check_in, row.check_out))
    if (stay) log(`${name} Booking conflict: booking ${stay.id} overlaps`)
    const block = blocks.data?.find((row) => overlaps(booking, row.check_in, row.check_out, 1))
    if (block) log(`${name} Calendar block conflict: block ${block.id} overlaps`)

    if (!stay && !block && stays.error) throw stays.error
    return Boolean(stay ?? block)
  }

  /**
   * Accepts a request and answers its code. Raises when the booking is no open request any more or when its days are
   * taken: the database lets no two accepted stays share a night.
   */
  async acceptBookingWithQR({ id, checkIn, checkOut, guestId, houseId }: Booking): Promise<string> {
    const qrCode = newQrText(id)
    log(`[acceptBookingWithQR] Setting booking ${id} status to active...`)
    const { data, error } = await this.client
      .from('bookings')
      .update({ status: 'active', qr_code: qrCode })
      .eq('id', id)
      .in('status', ['pending', 'active'])
      .select('id')
    if (error) throw error
    if (!data.length) throw new Error(`Booking ${id} is no open request any more`)
    log(`[acceptBookingWithQR] Booking ${id} status updated to active`)

    const dates = `${dayText(checkIn)}/${dayText(checkOut)}`
    const message = 'تم قبول حجزك! رمز QR جاهز.'
    const [stored] = await Promise.all([
      this.storeQrCode({ id, guestId, houseId, dates, qrCode }),
      this.notify('[acceptBookingWithQR] booking_notifications insert failed: ', {
        bookingId: id,
        userId: guestId,
        type: 'active',
        message,
      }),
    ])
    log(`[acceptBookingWithQR] ✅ Booking ${id} accepted successfully (qrStored=${stored})`)
    return qrCode
  }

  /** The guest can be checked in without this: the scanner reads the booking itself. */
  private async storeQrCode({ id, guestId, houseId, dates, qrCode }: StoredCode): Promise<boolean> {
    const row = { booking_id: id, guest_id: guestId, house_id: houseId, dates, qr_code: qrCode }
    const parameters = Object.fromEntries(Object.entries(row).map(([name, value]) => [`p_${name}`, value]))
    const called = await this.client.rpc('store_qr_code', parameters)
    if (!called.error) {
      log(`[acceptBookingWithQR] ✅ QR code stored via store_qr_code RPC for booking ${id}`)
      return true
    }
    log(`[acceptBookingWithQR] store_qr_code RPC failed: ${errorText(called.error)} — trying direct upsert`)
    const written = await this.client.from('qr_codes').upsert({ id, ...row, scanned: false, scanned_at: null })
    if (!written.error) {
      log(`[acceptBookingWithQR] ✅ QR code stored via direct upsert for booking ${id}`)
      return true
    }
    log(`[acceptBookingWithQR] ⚠️ QR code storage failed (non-critical): ${errorText(written.error)}`)
    log(`[acceptBookingWithQR] Booking ${id} is still accepted — QR validation will use bookings table directly`)
    return false
  }

  /** Counts a refusal against the guest. */
  async incrementUserBookingsCancelled(userId: string): Promise<void> {
    const { error } = await this.client.rpc('increment_bookings_cancelled', { p_user_id: userId })
    if (error) log(`[incrementUserBookingsCancelled] failed: ${errorText(error)}`)
  }
}

interface StoredCode {
  readonly id: string
  readonly guestId: string
  readonly houseId: string
  readonly dates: string
  readonly qrCode: string
}

/** Days that cannot be read clash with nothing. A block ends with its last day, a stay before it. */
function overlaps(booking: Stay, from: unknown, to: unknown, lastDays = 0): boolean {
  const checkIn = parseDateTimeValue(from)
  const checkOut = parseDateTimeValue(to)
  return !!checkIn && !!checkOut && Booking.overlap(booking, { checkIn, checkOut: addDays(checkOut, lastDays) })
}

export const bookingServiceCell = atom((get) => new SupabaseBookingService(get(clientCell)))

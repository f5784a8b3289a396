import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import { readRowsById } from '../backend/readRowsById.ts'
import { type Row, row, text } from '../backend/row.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { addDays, dayText, startOfDay } from '../tools/days.ts'
import { log } from '../tools/log.ts'
import { Booking } from './Booking.ts'
import { BookingStatus } from './BookingStatus.ts'
import { CalendarBlock } from './CalendarBlock.ts'
import { newQrText } from './newQrText.ts'

/** A message about a booking, for its guest or its owner. */
export interface BookingNotification {
  readonly bookingId: string
  readonly userId: string
  readonly type: 'active' | 'refused' | 'expired' | 'cancelled' | 'rollback'
  readonly message: string
}

const acceptedStatuses = BookingStatus.stored((status) => status === 'active')
const openStatuses = BookingStatus.stored((status) => !BookingStatus.isFinal(status))

/** Reads and writes bookings and what belongs to them: QR codes, blocked days, notifications. */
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

  /**
   * Also finds bookings that were put away. Returns `undefined` when there is none, or when it belongs to other people.
   * A failure raises at once, without a second try, since the user is waiting.
   */
  async getBookingById(id: string): Promise<Booking | undefined> {
    const { data, error } = await this.client
      .from('all_bookings')
      .select('*')
      .eq('id', id)
      .retry(false)
      .maybeSingle<Row>()
    if (error) throw error
    return data ? Booking.fromJson(data) : undefined
  }

  async getBookingsById(ids: readonly string[]): Promise<Booking[]> {
    return (await readRowsById(this.client, 'all_bookings', ids)).map(Booking.fromJson)
  }

  /** The newest completed booking of this guest with this owner. */
  async getLatestStay(guestId: string, ownerId: string): Promise<Booking | undefined> {
    const { data, error } = await this.client
      .from('all_bookings')
      .select('*')
      .match({ guest_id: guestId, owner_id: ownerId, status: 'completed' })
      .order('created_at', { ascending: false })
      .limit(1)
    if (error) throw error
    return data[0] && Booking.fromJson(data[0])
  }

  /** The newest bookings of a user as guest and as owner, including those that were put away. */
  async getLatestBookings(userId: string): Promise<Booking[]> {
    const { data, error } = await this.client
      .from('all_bookings')
      .select('*')
      .or(`guest_id.eq.${userId},owner_id.eq.${userId}`)
      .order('created_at', { ascending: false })
      .limit(200)
    if (error) throw error
    return data.map(Booking.fromJson)
  }

  /**
   * Stores a request, and returns it as stored. The guest's phone has made its id, so a request that had already
   * arrived raises a duplicate (`isDuplicate`).
   */
  async insertBooking(booking: Booking): Promise<Booking> {
    const { data, error } = await this.client
      .from('bookings')
      .insert({ id: booking.id, ...Booking.toJson(booking) })
      .select('*')
      .single<Row>()
    if (error) throw error
    return Booking.fromJson(data)
  }

  /** Stores the chat room in which the booking was asked for. */
  async updateBookingChatId(id: string, roomId: string): Promise<void> {
    const { error } = await this.client.from('bookings').update({ chat_id: roomId }).eq('id', id)
    if (error) log(`[SupabaseBookingService.updateBookingChatId] failed: ${errorText(error)}`)
  }

  /** Makes an accepted booking a request again, and returns it. Returns `undefined` when it is not accepted. */
  async rollbackBookingStatus(id: string): Promise<Booking | undefined> {
    const { data, error } = await this.client
      .from('bookings')
      .update({ status: 'pending', qr_code: null })
      .eq('id', id)
      .in('status', acceptedStatuses)
      .select('*')
      .maybeSingle<Row>()
    if (error) throw error
    return data ? Booking.fromJson(data) : undefined
  }

  /**
   * Ends an open booking, and returns it. With `onlyRequest` an accepted one stays, as always when a request expires.
   * Returns `undefined` when there was nothing to end.
   */
  async updateBookingStatus(
    id: string,
    status: 'refused' | 'cancelled' | 'expired',
    onlyRequest = status === 'expired',
  ): Promise<Booking | undefined> {
    const { data, error } = await this.client
      .from('bookings')
      .update({ status })
      .eq('id', id)
      .in('status', onlyRequest ? ['pending'] : openStatuses)
      .select('*')
      .maybeSingle<Row>()
    if (error) throw error
    return data ? Booking.fromJson(data) : undefined
  }

  /**
   * Puts a finished booking away, together with its code. Returns false when the backend has kept it, or has no such
   * booking.
   */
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

  /**
   * The database sets the time, and puts the message into the list that the user reads. Raises when the message
   * isn't true of the booking any more.
   */
  async insertBookingNotification({ bookingId, userId, type, message }: BookingNotification): Promise<void> {
    const row = { booking_id: bookingId, user_id: userId, type, message }
    const { error } = await this.client.from('booking_notifications').insert(row)
    if (error) throw error
  }

  /**
   * Accepts a request, and returns it with its QR code. Returns `undefined` when no open request has this id. Raises
   * for anything else, such as taken days: the database lets no two accepted stays share a night.
   */
  async acceptBookingWithQR(id: string): Promise<Booking | undefined> {
    log(`[acceptBookingWithQR] Setting booking ${id} status to active...`)
    const { data, error } = await this.client
      .from('bookings')
      .update({ status: 'active', qr_code: newQrText(id) })
      .eq('id', id)
      .eq('status', 'pending')
      .select('*')
      .maybeSingle<Row>()
    if (error) throw error
    if (data) log(`[acceptBookingWithQR] Booking ${id} status updated to active`)
    return data ? Booking.fromJson(data) : undefined
  }

  /**
   * Call after a booking was accepted. The check-in works without this row too: the scanner reads the booking itself.
   */
  async storeQrCode({ id, guestId, houseId, checkIn, checkOut, qrCode }: Booking): Promise<void> {
    const dates = `${dayText(checkIn)}/${dayText(checkOut)}`
    const called = await this.client.rpc('store_qr_code', {
      p_booking_id: id,
      p_guest_id: guestId,
      p_house_id: houseId,
      p_dates: dates,
      p_qr_code: qrCode,
    })
    if (!called.error) {
      log(`[acceptBookingWithQR] ✅ QR code stored via store_qr_code RPC for booking ${id}`)
      return
    }
    log(`[acceptBookingWithQR] store_qr_code RPC failed: ${errorText(called.error)} — trying direct upsert`)
    const row = { id, booking_id: id, guest_id: guestId, house_id: houseId, dates, qr_code: qrCode }
    const written = await this.client.from('qr_codes').upsert({ ...row, scanned: false, scanned_at: null })
    if (!written.error) {
      log(`[acceptBookingWithQR] ✅ QR code stored via direct upsert for booking ${id}`)
      return
    }
    log(`[acceptBookingWithQR] ⚠️ QR code storage failed (non-critical): ${errorText(written.error)}`)
    log(`[acceptBookingWithQR] Booking ${id} is still accepted — QR validation will use bookings table directly`)
  }

  /** Checks the guest in by the backend's own function. Also raises when that function says no. */
  async completeBookingQr(id: string, userId: string): Promise<void> {
    const { data, error } = await this.client.rpc('complete_booking_qr', { p_booking_id: id, p_scanned_by: userId })
    if (error) throw error
    const answer = row(data)
    if (answer.success !== true) throw new Error(text(answer.error, 'Unexpected result'))
  }

  /**
   * Does the work of `completeBookingQr` step by step. Only for older backends, which lack its function, and for when
   * that call got no answer. A change of the rules belongs in the function.
   */
  async completeBooking(id: string): Promise<void> {
    const { error } = await this.client
      .from('bookings')
      .update({ status: 'completed' })
      .eq('id', id)
      .in('status', acceptedStatuses)
      .select('id')
      .single()
    if (error) throw error
    const scanned = { scanned: true, scanned_at: new Date().toISOString() }
    const marked = await this.client.from('qr_codes').update(scanned).eq('booking_id', id)
    if (marked.error) log(`QR: Failed to mark qr_codes.scanned (non-critical): ${errorText(marked.error)}`)
  }

  /** True if the booking exists, even when it belongs to other people. */
  async bookingExists(id: string): Promise<boolean> {
    const { data, error } = await this.client.rpc('booking_exists', { p_booking_id: id })
    if (error) throw error
    return data === true
  }

  /** The stays of the guests who are in an owner's houses now. They are "completed" since the scan on arrival. */
  async getGuestsInHouse(ownerId: string): Promise<Booking[]> {
    const today = startOfDay(new Date())
    const rows = await readAllRows((from, to) =>
      this.client
        .from('all_bookings')
        .select('*')
        .eq('owner_id', ownerId)
        .eq('status', 'completed')
        // A stay that ends on its first day lasts until the next.
        .gte('check_out', dayText(addDays(today, -1)))
        .order('id')
        .range(from, to),
    )
    return rows.map(Booking.fromJson).filter((stay) => Booking.endOf(stay) >= today)
  }

  /** The blocked days in all houses of an owner. */
  async getCalendarBlocksForRenter(renterId: string): Promise<CalendarBlock[]> {
    const rows = await readAllRows((from, to) =>
      this.client
        .from('calendar_blocks')
        .select('*')
        .eq('renter_id', renterId)
        .order('check_in')
        .order('id')
        .range(from, to),
    )
    return rows.map(CalendarBlock.fromJson)
  }

  /** Stores a block, or changes it. The owner's phone has made its id, so that a second try doesn't store it twice. */
  async addCalendarBlock(block: CalendarBlock): Promise<void> {
    const { error } = await this.client
      .from('calendar_blocks')
      .upsert(CalendarBlock.toJson(block))
      .select('id')
      .single()
    if (error) throw error
    log(`[SupabaseBookingService.addCalendarBlock] Created block ${block.id} for house ${block.houseId}`)
  }

  async removeCalendarBlock(id: string): Promise<void> {
    const { error } = await this.client.from('calendar_blocks').delete().eq('id', id)
    if (error) throw error
    log(`[SupabaseBookingService.removeCalendarBlock] Removed block ${id}`)
  }

  /**
   * Counts one more refused or cancelled booking. Only for older backends: ours counts by itself when the status of a
   * booking changes, and does nothing here.
   */
  async incrementUserBookingsCancelled(userId: string): Promise<void> {
    const { error } = await this.client.rpc('increment_bookings_cancelled', { p_user_id: userId })
    if (error) log(`[incrementUserBookingsCancelled] failed: ${errorText(error)}`)
  }
}

export const bookingServiceCell = atom((get) => new SupabaseBookingService(get(clientCell)))

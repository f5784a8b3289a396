import { type Row, text, textOrNone, whole } from '../backend/row.ts'
import { addDays, dayText, nightsBetween, noonOf, startOfDay } from '../tools/days.ts'
import { parseDateTimeValue } from '../tools/values.ts'
import { BookingStatus } from './BookingStatus.ts'

/** A guest's request for a stay in a house, and its status. */
export interface Booking {
  readonly id: string
  readonly houseId: string
  readonly houseTitle: string
  readonly guestId: string
  readonly guestName: string
  readonly ownerId: string
  readonly ownerName: string
  /** The day of arrival; the time of day means nothing. */
  readonly checkIn: Date
  /** The day of departure, on which the next guest may arrive. */
  readonly checkOut: Date
  readonly createdAt: Date
  readonly guestCount: number
  /** The price of the whole stay, in the currency of the house's country. */
  readonly totalPrice: number
  /**
   * The country of the house, stored by the database, since the house may be deleted later. `country` is the guest's.
   */
  readonly houseCountry: string | null
  readonly status: BookingStatus
  /** When the owner last accepted it. The time stays when the owner takes the acceptance back. */
  readonly acceptedAt: Date | null
  /** The text of the code that the guest scans on arrival. Only an accepted booking has one. */
  readonly qrCode: string | null
  readonly phone: string | null
  /** The guest's special requests. */
  readonly requests: string | null
  readonly country: string | null
  readonly guestType: string | null
  readonly paymentMethod: string | null
  readonly paymentName: string | null
  readonly paymentDate: string | null
  readonly paymentBaridiNumber: string | null
  readonly paymentScreenshotUrl: string | null
  /** The chat room in which the booking was asked for. */
  readonly chatId: string | null
}

/** The days of a stay, whether accepted or only asked for. */
export type Stay = Pick<Booking, 'checkIn' | 'checkOut'>

export const Booking = {
  fromJson(row: Row): Booking {
    return {
      id: text(row.id),
      houseId: text(row.house_id),
      houseTitle: text(row.house_title),
      guestId: text(row.guest_id),
      guestName: text(row.guest_name),
      ownerId: text(row.owner_id),
      ownerName: text(row.owner_name),
      checkIn: noonOf(parseDateTimeValue(row.check_in) ?? new Date()),
      checkOut: noonOf(parseDateTimeValue(row.check_out) ?? new Date()),
      createdAt: parseDateTimeValue(row.created_at) ?? new Date(),
      guestCount: whole(row.guest_count, 1),
      totalPrice: whole(row.total_price),
      houseCountry: textOrNone(row.house_country),
      status: BookingStatus.parse(row.status),
      acceptedAt: parseDateTimeValue(row.accepted_at),
      qrCode: textOrNone(row.qr_code),
      phone: textOrNone(row.phone),
      requests: textOrNone(row.requests),
      country: textOrNone(row.country),
      guestType: textOrNone(row.guest_type),
      paymentMethod: textOrNone(row.payment_method),
      paymentName: textOrNone(row.payment_name),
      paymentDate: textOrNone(row.payment_date),
      paymentBaridiNumber: textOrNone(row.payment_baridi_number),
      paymentScreenshotUrl: textOrNone(row.payment_screenshot_url),
      chatId: textOrNone(row.chat_id),
    }
  },

  /** A new request as it is stored, without id and creation time. */
  toJson(booking: Booking): Row {
    return {
      house_id: booking.houseId,
      house_title: booking.houseTitle,
      guest_id: booking.guestId,
      guest_name: booking.guestName,
      owner_id: booking.ownerId,
      owner_name: booking.ownerName,
      check_in: dayText(booking.checkIn),
      check_out: dayText(booking.checkOut),
      guest_count: booking.guestCount,
      total_price: booking.totalPrice,
      status: booking.status,
      qr_code: booking.qrCode,
      phone: booking.phone,
      requests: booking.requests,
      country: booking.country,
      guest_type: booking.guestType,
      payment_method: booking.paymentMethod ?? '',
      payment_name: booking.paymentName ?? '',
      payment_date: booking.paymentDate ?? '',
      payment_baridi_number: booking.paymentBaridiNumber ?? '',
      payment_screenshot_url: booking.paymentScreenshotUrl,
      chat_id: booking.chatId,
    }
  },

  /** The first day that is free again. A stay that ends on its first day still takes one night. */
  endOf({ checkIn, checkOut }: Stay): Date {
    const nextDay = addDays(checkIn, 1)
    return checkOut < nextDay ? nextDay : startOfDay(checkOut)
  },

  nights: (stay: Stay): number => nightsBetween(stay.checkIn, Booking.endOf(stay)),

  /**
   * Is the day of arrival over? Then a request can't be accepted any more, and an acceptance can't be taken back. The
   * database checks this by its own date.
   */
  isArrivalOver: ({ checkIn }: Pick<Stay, 'checkIn'>, today: Date): boolean => startOfDay(checkIn) < today,

  /** Do two stays share a night? One may begin on the day on which the other ends. */
  overlap: (one: Stay, other: Stay): boolean =>
    startOfDay(one.checkIn) < Booking.endOf(other) && startOfDay(other.checkIn) < Booking.endOf(one),
}

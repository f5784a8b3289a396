import { type Row, text } from '../backend/row.ts'
import { dayText, noonOf } from '../tools/days.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** Days that an owner has blocked: to keep them free, or for a guest from outside the app. */
export interface CalendarBlock {
  readonly id: string
  readonly houseId: string
  readonly renterId: string
  readonly checkIn: Date
  /** The last blocked day. */
  readonly checkOut: Date
  readonly label: string
  /** Why the owner keeps the days free; empty when they were given to a guest. */
  readonly reason: string
  readonly phone: string
  readonly notes: string
}

export const CalendarBlock = {
  fromJson: (row: Row): CalendarBlock => ({
    id: text(row.id),
    houseId: text(row.house_id),
    renterId: text(row.renter_id),
    checkIn: noonOf(parseDateTimeValue(row.check_in) ?? new Date()),
    checkOut: noonOf(parseDateTimeValue(row.check_out) ?? new Date()),
    label: text(row.label),
    reason: text(row.reason),
    phone: text(row.phone),
    notes: text(row.notes),
  }),

  toJson: (block: CalendarBlock): Row => ({
    id: block.id,
    house_id: block.houseId,
    renter_id: block.renterId,
    check_in: dayText(block.checkIn),
    check_out: dayText(block.checkOut),
    label: block.label,
    reason: block.reason || null,
    phone: block.phone || null,
    notes: block.notes || null,
  }),
}

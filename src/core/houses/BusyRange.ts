import { type Row, text } from '../backend/row.ts'

/** Days on which a house is taken, by somebody's stay or by its owner's block. */
export interface BusyRange {
  readonly houseId: string
  /** "2026-03-10" */
  readonly checkIn: string
  /** The first day that is free again. */
  readonly checkOut: string
  readonly isStay: boolean
}

export const BusyRange = {
  fromJson: (row: Row): BusyRange => ({
    houseId: text(row.house_id),
    checkIn: text(row.check_in),
    checkOut: text(row.check_out),
    isStay: row.kind === 'stay',
  }),
}

const statuses = ['pending', 'active', 'refused', 'checkedIn', 'completed', 'cancelled', 'expired'] as const

/** Where a booking stands: "active" is an accepted one. */
export type BookingStatus = (typeof statuses)[number]

const oldSpellings: Readonly<Record<string, BookingStatus>> = {
  accepted: 'active',
  rejected: 'refused',
  checked_in: 'checkedIn',
}

const finalStatuses: readonly BookingStatus[] = ['completed', 'refused', 'cancelled', 'expired']

export const BookingStatus = {
  /** None for a text that is no status. */
  read(value: unknown): BookingStatus | undefined {
    const written = String(value)
    const old = Object.hasOwn(oldSpellings, written) ? oldSpellings[written] : undefined
    return old ?? statuses.find((status) => status === written)
  },

  parse: (value: unknown): BookingStatus => BookingStatus.read(value) ?? 'pending',

  /** Nothing changes it any more. */
  isFinal: (status: BookingStatus): boolean => finalStatuses.includes(status),

  /** The house is taken for the days of such a stay. */
  isHeld: (status: BookingStatus): boolean => status === 'active' || status === 'checkedIn',
}

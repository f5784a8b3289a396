/** The status of a booking. "active" is an accepted one. */
export type BookingStatus = 'pending' | 'active' | 'refused' | 'checkedIn' | 'completed' | 'cancelled' | 'expired'

interface StatusFacts {
  /** True if such a booking takes the days of the house. */
  readonly isHeld: boolean
  /** True if such a booking can't change any more. It leaves the lists. */
  readonly isFinal: boolean
  /** True if the guest has arrived. */
  readonly hasArrived: boolean
  /** How older rows spell the status. */
  readonly oldSpelling?: string
}

/**
 * All that the app decides by a status; the database has the same lists in its ground migration. Words and colours
 * differ from screen to screen, so each screen has a table of its own.
 */
const facts: Readonly<Record<BookingStatus, StatusFacts>> = {
  pending: { isHeld: false, isFinal: false, hasArrived: false },
  active: { isHeld: true, isFinal: false, hasArrived: false, oldSpelling: 'accepted' },
  refused: { isHeld: false, isFinal: true, hasArrived: false, oldSpelling: 'rejected' },
  checkedIn: { isHeld: true, isFinal: false, hasArrived: true, oldSpelling: 'checked_in' },
  completed: { isHeld: false, isFinal: true, hasArrived: true },
  cancelled: { isHeld: false, isFinal: true, hasArrived: false },
  expired: { isHeld: false, isFinal: true, hasArrived: false },
}
const statuses = Object.keys(facts) as BookingStatus[]

function spellingsOf(status: BookingStatus): string[] {
  const { oldSpelling } = facts[status]
  return oldSpelling ? [status, oldSpelling] : [status]
}

export const BookingStatus = {
  /** `undefined` for a text that is no status. */
  read: (value: unknown): BookingStatus | undefined =>
    statuses.find((status) => spellingsOf(status).some((spelling) => spelling === value)),

  parse: (value: unknown): BookingStatus => BookingStatus.read(value) ?? 'pending',

  isHeld: (status: BookingStatus): boolean => facts[status].isHeld,
  isFinal: (status: BookingStatus): boolean => facts[status].isFinal,
  hasArrived: (status: BookingStatus): boolean => facts[status].hasArrived,

  /** All stored spellings of the wanted statuses, old ones included: for queries. */
  stored: (isWanted: (status: BookingStatus) => boolean): string[] => statuses.filter(isWanted).flatMap(spellingsOf),
}

interface Refusal {
  readonly code: string
}

/**
 * The tables can't be reached, or the database is overloaded, out of room, or being restarted. In a moment the same
 * request may succeed.
 */
const trouble = /^(PGRST00[0-3]|(08|40|53|55|57|58|XX)...)$/

/** Without a code the request or its answer was lost. */
const hasCode = (error: unknown): error is Refusal =>
  typeof error === 'object' && error !== null && 'code' in error && typeof error.code === 'string' && error.code !== ''

/** The backend has said no, and will say so again. */
export const isRefusal = (error: unknown): error is Refusal => hasCode(error) && !trouble.test(error.code)

/**
 * The backend has no such function. PGRST202 comes from PostgREST, which notices first; 42883 from the database is
 * rare.
 */
export const isMissingFunction = ({ code }: Refusal): boolean => code === 'PGRST202' || code === '42883'

/** A row with this key exists already. On a second try that means: the first one had arrived. */
export const isDuplicate = ({ code }: Refusal): boolean => code === '23505'

/** The row belongs to another one, such as a house, that is gone. */
export const isMissingTarget = ({ code }: Refusal): boolean => code === '23503'

/** The days to be stored overlap with days that are already taken. */
export const isOverlap = (error: unknown): boolean => isRefusal(error) && error.code === '23P01'

/** A rule of the database has said no, with a text for the user. */
export const isSaidToUser = (error: unknown): boolean => isRefusal(error) && error.code === 'P0001'

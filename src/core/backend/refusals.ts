/** The backend has answered and said no. What never reached it, or whose answer was lost, has no code. */
export const isRefusal = (error: unknown): error is Refusal =>
  typeof error === 'object' && error !== null && 'code' in error && typeof error.code === 'string' && error.code !== ''

interface Refusal {
  readonly code: string
}

/** There is no such function: the interface says so before it asks the database, whose own code is rare. */
export const isMissingFunction = ({ code }: Refusal): boolean => code === 'PGRST202' || code === '42883'

/** There is a row with this key: what is sent a second time has arrived before. */
export const isDuplicate = ({ code }: Refusal): boolean => code === '23505'

/** What was to be stored shares days with something that stands there already. */
export const isOverlap = (error: unknown): boolean => isRefusal(error) && error.code === '23P01'

/** A rule of the database says no, in words for the user. */
export const isSaidToUser = (error: unknown): boolean => isRefusal(error) && error.code === 'P0001'

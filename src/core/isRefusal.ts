/** The backend has answered and said no. What never reached it, or whose answer was lost, has no code. */
export const isRefusal = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && 'code' in error && typeof error.code === 'string' && error.code !== ''

/** The backend has no such function: the interface says so before it asks the database, whose own code is rare. */
export const isMissingFunction = ({ code }: { code: string }): boolean => code === 'PGRST202' || code === '42883'

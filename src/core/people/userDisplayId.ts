import type { AppUser } from './AppUser.ts'

/** The short number by which people name an account to each other, "DS-00042". */
export const userDisplayId = ({ id, displayId }: Pick<AppUser, 'id' | 'displayId'>): string =>
  displayId === null ? id.toUpperCase() : `DS-${String(displayId).padStart(5, '0')}`

const roles = ['client', 'renter', 'admin'] as const

/** What an account is in the data; a "renter" is an owner. */
export type UserRole = (typeof roles)[number]

export const UserRole = {
  parse: (value: unknown): UserRole => roles.find((role) => role === value) ?? 'client',
}

/** In which of the two ways the signed-in user works just now. */
export type UserMode = 'client' | 'renter'

const roles = ['client', 'renter', 'admin'] as const

/** The role of an account. A "renter" is an owner. */
export type UserRole = (typeof roles)[number]

export const UserRole = {
  parse: (value: unknown): UserRole => roles.find((role) => role === value) ?? 'client',
}

/** Whether the signed-in user is working as a client or as an owner. */
export type UserMode = 'client' | 'renter'

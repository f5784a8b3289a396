import type { House } from '../../core/houses/House.ts'

/** The accent colour of the pages about a house. */
export const accentOf = (house: House | undefined) => (house?.isVIP ? 'var(--gold)' : 'var(--primary)')

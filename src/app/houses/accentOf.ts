import type { House } from '../../core/houses/House.ts'

/** What the pages about a house stand out in. */
export const accentOf = (house: House | undefined) => (house?.isVIP ? 'var(--gold)' : 'var(--primary)')

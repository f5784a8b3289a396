import type { House } from '../../core/houses/House.ts'

/** Each kind of offer has its colour, the same in every theme. */
export const landColor = '#8d6e63'
export const saleColor = '#9c27b0'
export const exchangeColor = '#2196f3'

/** What the page of a house stands out in. */
export const accentOf = (house: House | undefined) => (house?.isVIP ? 'var(--gold)' : 'var(--primary)')

/** Each kind of offer has its colour, the same in every theme. */
export const landColor = '#8d6e63'
export const saleColor = '#9c27b0'
export const exchangeColor = '#2196f3'

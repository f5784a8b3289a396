/** "5/3/2026", of a day as it is kept: "2026-03-05" */
export const fullDate = (day: string): string => day.split('-').map(Number).reverse().join('/')

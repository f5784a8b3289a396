const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

/** "Mar 2025", the same in every time zone. */
export const reviewMonth = (date: Date | null): string =>
  date ? `${months[date.getUTCMonth()]} ${date.getUTCFullYear()}` : '—'

/** How a request stands, in the admins' words. */
export const reviewStatusLabel = (status: string): string =>
  ({ pending: 'قيد الانتظار', accepted: 'مقبول', rejected: 'مرفوض' })[status] ?? status.toUpperCase()

export const reviewStatusColor = (status: string): string =>
  ({ pending: 'var(--warning)', accepted: 'var(--success)', rejected: 'var(--error)' })[status] ?? 'var(--text-muted)'

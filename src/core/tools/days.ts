import { parseDateTimeValue } from './values.ts'

/** The local midnight at which the day of a date begins. */
export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate())
}

/** The noon of a date's day. It stays in that day when the phone changes its time zone, as a midnight doesn't. */
export const noonOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate(), 12)

/** The date so many calendar days later, even if a day in between has 23 or 25 hours. */
export function addDays(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
}

/** Whole days from one date-time to another, by the calendar: the nights of a stay. */
export function nightsBetween(from: Date, to: Date): number {
  const dayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000
  return dayNumber(to) - dayNumber(from)
}

/** "2026-03-10", the day as the backend stores it. */
export function dayText(date: Date): string {
  const padded = (number: number, width: number) => String(number).padStart(width, '0')
  return `${padded(date.getFullYear(), 4)}-${padded(date.getMonth() + 1, 2)}-${padded(date.getDate(), 2)}`
}

/** The local midnight at which a day begins. It reads the form that `dayText` writes. */
export const readDay = (day: string): Date => new Date(`${day}T00:00`)

export const todayText = (): string => dayText(new Date())

/** The local day of a date from the backend, as text; `null` when it is no date. */
export function parseBackendDate(value: unknown): string | null {
  if (value == null) return null
  if (value instanceof Date) return dayText(value)
  const written = String(value)
  const zoned = /(Z|[+-]\d{2}:\d{2})$/.test(written)
  const [day = ''] = written.split('T')
  if (!zoned && /^\d{4}-\d{2}-\d{2}$/.test(day)) return day
  const date = parseDateTimeValue(written)
  return date && dayText(date)
}

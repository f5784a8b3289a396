import { groupThousands } from '../houses/prices.ts'
import type { Figures } from './platformStatisticsCell.ts'

/** "2026-01" */
export const monthKey = (year: number, month: number): string => `${year}-${String(month + 1).padStart(2, '0')}`

/** The twelve months of a year, January first. */
export const monthsOf = (figures: Figures, year: number): number[] =>
  Array.from({ length: 12 }, (_, month) => figures[monthKey(year, month)] ?? 0)

/** The figure of the month that lies so many months before the given day. With 0 it is the day's own month. */
export function monthBefore(figures: Figures, day: Date, months: number): number {
  const then = new Date(day.getFullYear(), day.getMonth() - months, 1)
  return figures[monthKey(then.getFullYear(), then.getMonth())] ?? 0
}

/** Growth in percent. From nothing to something counts as 100. */
export function growth(now: number, before: number): number {
  if (before !== 0) return ((now - before) / before) * 100
  return now < 1 ? 0 : 100
}

/** The index of the best month. Of equal months it is the last, so a year without figures gives December. */
export const bestMonth = (values: readonly number[]): number => values.lastIndexOf(Math.max(...values))

/** "12,500 د.ج", and from a million on "1.5م د.ج" */
export function formatRevenueDinars(amount: number): string {
  if (amount >= 1e6) return `${(amount / 1e6).toFixed(1)}م د.ج`
  return `${groupThousands(amount)} د.ج`
}

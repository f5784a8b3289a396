/** Reads a date-time in any form that the backend or the device uses, as local time; `null` when it is none. */
export function parseDateTimeValue(value: unknown): Date | null {
  if (value instanceof Date) return value
  if (typeof value === 'string') return parseIsoDateTime(value)
  if (typeof value !== 'number') return null
  const date = new Date(Math.trunc(value))
  if (Number.isNaN(date.getTime())) throw new RangeError(`${value} lies outside the range of date-times`)
  return date
}

const isoDateTime =
  /^([+-]?\d{4,6})-?(\d\d)-?(\d\d)(?:[T ](\d\d)(?::?(\d\d)(?::?(\d\d)(?:[.,](\d+))?)?)?\s*(?:([Zz])|([+-])(\d\d)(?::?(\d\d))?)?)?$/

/** Reads only ISO-8601. `Date.parse` accepts far more, and takes a date without a time for midnight in UTC. */
function parseIsoDateTime(value: string): Date | null {
  const found = isoDateTime.exec(value.trim())
  if (!found) return null
  const part = (index: number) => Number(found[index] ?? 0)
  const millisecond = Number((found[7] ?? '').padEnd(3, '0').slice(0, 3))
  const fields = [part(1), part(2) - 1, part(3), part(4), part(5), part(6), millisecond] as const

  const offset = (part(10) * 60 + part(11)) * (found[9] === '-' ? -1 : 1)
  const date = found[8] || found[9] ? fromZonedFields(offset, ...fields) : fromLocalFields(...fields)
  // The database accepts years that are too large for a JavaScript date.
  return Number.isNaN(date.getTime()) ? null : date
}

type Time = [hours: number, minutes: number, seconds: number, milliseconds: number]

function fromZonedFields(offset: number, year: number, month: number, day: number, ...time: Time): Date {
  const [hours, minutes, ...rest] = time
  const date = new Date(0)
  date.setUTCFullYear(year, month, day)
  date.setUTCHours(hours, minutes - offset, ...rest)
  return date
}

function fromLocalFields(year: number, month: number, day: number, ...time: Time): Date {
  const date = new Date(0)
  date.setFullYear(year, month, day)
  date.setHours(...time)
  return date
}

/** Reads a yes or no in all forms that old rows hold. Anything else gives the default. */
export function parseBoolValue(value: unknown, missing: boolean): boolean {
  if (typeof value === 'boolean') return value
  if (value == null) return missing
  const written = String(value).toLowerCase()
  if (written === 'true' || written === '1') return true
  return written === 'false' || written === '0' ? false : missing
}

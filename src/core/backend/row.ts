/** A row as it comes from the backend or from the device. Its values are not checked yet. */
export type Row = Record<string, unknown>

function refuse(wanted: string, value: unknown): never {
  throw new TypeError(`${wanted} expected, got ${JSON.stringify(value)}`)
}

export function isRow(value: unknown): value is Row {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

/** The value as a row; anything else raises. */
export const row = (value: unknown): Row => (isRow(value) ? value : refuse('a row', value))

/** Each reads one value. A missing value gives the default, a value of another type raises. */
export const textOrNone = (value: unknown): string | null =>
  value == null ? null : typeof value === 'string' ? value : refuse('text', value)

export const text = (value: unknown, missing = ''): string => textOrNone(value) ?? missing

export const realOrNone = (value: unknown): number | null =>
  value == null ? null : typeof value === 'number' ? value : refuse('a number', value)

export const real = (value: unknown, missing = 0): number => realOrNone(value) ?? missing

export const wholeOrNone = (value: unknown): number | null => {
  const number = realOrNone(value)
  if (number === null) return null
  return Number.isFinite(number) ? Math.trunc(number) : refuse('a finite number', String(value))
}

export const whole = (value: unknown, missing = 0): number => wholeOrNone(value) ?? missing

/** A list whose elements are texts. */
export const texts = (value: unknown): string[] =>
  value == null ? [] : Array.isArray(value) ? value.map((element) => text(element)) : refuse('a list', value)

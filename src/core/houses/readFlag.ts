/** A flag within a list of an old listing, which may hold it as a number or a text. */
export function readFlag(value: unknown): boolean {
  return value === true || value === 1 || String(value).toLowerCase() === 'true'
}

/** Reads a flag of an old listing, which may be stored as a number or a text. */
export function readFlag(value: unknown): boolean {
  return value === true || value === 1 || String(value).toLowerCase() === 'true'
}

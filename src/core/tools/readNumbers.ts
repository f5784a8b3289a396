/** Replaces the Arabic and Persian digits of a keyboard by plain ones. */
export function plainDigits(typed: string): string {
  return typed.replace(/[٠-٩۰-۹]/g, (digit) => String((digit.charCodeAt(0) - 0x0660) % 0x90))
}

/** "1 200", "9.600.000": groups of three, all parted by the same sign. There are several spaces, and two Arabic commas. */
const grouped = /^[1-9]\d{0,2}([ .,،٬])\d{3}(\1\d{3})*$/

/** A typed whole number; `undefined` for any other text, even an empty one. */
export function readWholeNumber(typed: string): number | undefined {
  const text = plainDigits(typed.trim()).replace(/\s/g, ' ')
  const digits = grouped.test(text) ? text.replace(/\D/g, '') : text
  if (!/^\d+$/.test(digits)) return undefined
  const number = Number(digits)
  return Number.isSafeInteger(number) ? number : undefined
}

/** A typed number that may have a fraction, which begins with a point or a comma: these part no groups here. */
export function readNumber(typed: string): number | undefined {
  const [, whole = '', fraction = '0'] = /^([^.,،٫]+)(?:[.,،٫](\d+))?$/.exec(plainDigits(typed.trim())) ?? []
  const number = readWholeNumber(whole)
  return number === undefined ? undefined : Number(`${number}.${fraction}`)
}

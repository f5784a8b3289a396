/** Replaces the Arabic and Persian digits of a keyboard by plain ones. */
export function plainDigits(typed: string): string {
  return typed.replace(/[٠-٩۰-۹]/g, (digit) => String((digit.charCodeAt(0) - 0x0660) % 0x90))
}

/** A typed whole number; `undefined` for any other text, even an empty one. */
export function readWholeNumber(typed: string): number | undefined {
  const digits = plainDigits(typed.trim())
  if (!/^\d+$/.test(digits)) return undefined
  const number = Number(digits)
  return Number.isSafeInteger(number) ? number : undefined
}

/** A typed number that may have a fraction, with a point or a comma. */
export function readNumber(typed: string): number | undefined {
  const digits = plainDigits(typed.trim()).replace(/[,٫]/, '.')
  return /^\d+(\.\d+)?$/.test(digits) ? Number(digits) : undefined
}

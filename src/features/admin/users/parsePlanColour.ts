/** "#78909C", or with its opacity in front, as "#8078909C". Anything else could not be seen, or is no colour. */
export function parsePlanColour(hex: string): string {
  const digits = hex.replaceAll('#', '')
  if (/^[\da-f]{6}$/i.test(digits)) return `#${digits}`
  if (/^[\da-f]{8}$/i.test(digits)) return `#${digits.slice(2)}${digits.slice(0, 2)}`
  return 'var(--secondary)'
}

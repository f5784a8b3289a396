import { readNumber, readWholeNumber } from '../../../core/tools/readNumbers.ts'

const withFraction: ReadonlySet<string> = new Set(['frontage', 'ownershipShare'])

/** What its owner is told of a number that can't be read: it would be lost. An empty field is none. */
export function unreadNumber(name: string, typed: string): string | undefined {
  const read = withFraction.has(name) ? readNumber : readWholeNumber
  if (!typed.trim() || read(typed) !== undefined) return undefined
  // It runs from left to right also within the Arabic sentence.
  return `رقم غير مفهوم: \u2066${typed.trim()}\u2069 — اكتبه مثل 1200`
}

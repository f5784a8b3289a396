import { attempt } from '../../core/attempt.ts'

/**
 * Fetches fonts of what the user is likely to open next. Without them its first look takes longer to lay out, and has
 * to be laid out again when they come. Each is written as in CSS: '700 1em Cairo'.
 */
export function expectFonts(...fonts: string[]): () => void {
  const arabicAndLatin = 'ا1'
  const fetchFonts = () => Promise.all(fonts.map((font) => document.fonts.load(font, arabicAndLatin)))
  const timer = setTimeout(() => void attempt('[expectFonts] ', fetchFonts), 1000)
  return () => clearTimeout(timer)
}

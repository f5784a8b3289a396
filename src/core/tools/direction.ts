type Direction = 'ltr' | 'rtl'

/**
 * The direction of a line that a user wrote: from left to right unless it has an Arabic letter. The first letter
 * doesn't decide, since "F3 للكراء" is Arabic.
 */
export const directionOf = (line: string): Direction => (!line || /\p{Script=Arabic}/u.test(line) ? 'rtl' : 'ltr')

/** The direction of a field with this text. If its lines differ, "auto" lets each line's first letter decide. */
export function directionOfField(text: string): Direction | 'auto' {
  const lines = text.split('\n').filter((line) => line.trim())
  const [first = 'rtl', ...others] = lines.map(directionOf)
  return others.every((other) => other === first) ? first : 'auto'
}

/**
 * Puts marks around French words in a sentence of the app: amid Arabic words, "3 pièces" would be shown as "pièces 3".
 * The marks are only for the screen, and never stored.
 */
export const isolateFrench = (sentence: string): string =>
  sentence.replace(/[\p{Script=Latin}\p{N}]([^\p{Script=Arabic}\n]*[\p{Script=Latin}\p{N}])?\)?/gu, (words) => {
    // In "20% — Pro" the number doesn't belong to the French word, and Arabic readers begin with it.
    const [, before = '', french] = numberWithWord.exec(words) ?? []
    // A bracket that was opened before these words stays outside.
    return french ? before + french.replace(/^[^(]*(?=\)$)|.+/, '\u2066$&\u2069') : words
  })

/** Between a number and its word stand only spaces and commas. Before them there may be numbers without a word. */
const numberWithWord = /^([^\p{Script=Latin}]*?)(\p{N}(?:[\p{N}%°\s,]|[-./:](?=\p{N}))*\p{Script=Latin}.*)/u

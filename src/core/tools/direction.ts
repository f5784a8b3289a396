type Direction = 'ltr' | 'rtl'

/**
 * Which way a line runs that somebody wrote: from left to right unless it has an Arabic letter. The first letter doesn't
 * tell, for "F3 للكراء" is Arabic.
 */
export const directionOf = (line: string): Direction => (!line || /\p{Script=Arabic}/u.test(line) ? 'rtl' : 'ltr')

/** The same for a field. It can't have one for each line: where they differ, the first letters have to tell. */
export function directionOfField(text: string): Direction | 'auto' {
  const lines = text.split('\n').filter((line) => line.trim())
  const [first = 'rtl', ...others] = lines.map(directionOf)
  return others.every((other) => other === first) ? first : 'auto'
}

/**
 * For a sentence of the app that names what somebody wrote: amid Arabic words, "3 pièces" would become "pièces 3". The
 * marks are for the screen, and never stored.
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

import { plainDigits } from './readNumbers.ts'

/** Letters that people mix up when they type Arabic, with the one that replaces them. */
const twins: Readonly<Record<string, string>> = { ٱ: 'ا', ة: 'ه', ى: 'ي' }

/**
 * Prepares a text for searches: spellings that people take for the same word become the same text. The database does
 * the same with what it stores (`private.fold_text`).
 */
export function foldText(text: string): string {
  return plainDigits(text.normalize('NFD')) // parts each accent from its letter, and أ into ا and a hamza
    .replace(/[\u0300-\u036F\u0640\u064B-\u065F\u0670]/g, '') // accents, vowel marks, the line that stretches a word
    .replace(/[ٱةى]/g, (letter) => twins[letter] ?? letter)
    .toLowerCase()
}

/** Words that people add to a search, but owners rarely to a title: "in", "wilaya", "for rent", "for sale". Folded. */
const needless = new Set(
  'في ولايه كراء للكراء ايجار للايجار بيع للبيع wilaya de en louer location vendre vente'.split(' '),
)

/**
 * The words of a search. They have only letters and digits, so they can be put into any filter. Beside other words,
 * needless ones don't count, nor does a single letter: it may be the "à" of "villa à Oran", or the beginning of the next
 * word.
 */
export function searchWords(typed: string): string[] {
  const words = foldText(typed).match(/[\p{L}\p{N}]+/gu) ?? []
  const telling = words.filter((word) => !needless.has(word) && !/^\p{L}$/u.test(word))
  return telling.length ? telling : words
}

/** Whether the texts have all words of a search. */
export function isFoundIn(typed: string, ...texts: readonly string[]): boolean {
  const text = foldText(texts.join(' '))
  return searchWords(typed).every((word) => text.includes(word))
}

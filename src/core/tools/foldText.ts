import { plainDigits } from './readNumbers.ts'

/** Letters that people mix up when they type Arabic, with the one that replaces them. */
const twins: Readonly<Record<string, string>> = { أ: 'ا', إ: 'ا', آ: 'ا', ٱ: 'ا', ة: 'ه', ى: 'ي' }

/**
 * Prepares a text for searches: spellings that people take for the same word become the same text. The database does
 * the same with what it stores (`private.fold_text`).
 */
export function foldText(text: string): string {
  return plainDigits(text.toLowerCase())
    .replace(/[\u0640\u064B-\u065F\u0670]/g, '') // vowel marks, and the line that stretches a word
    .replace(/[أإآٱةى]/g, (letter) => twins[letter] ?? letter)
}

/** The words of a search. They have only letters and digits, so they can be put into any filter. */
export const searchWords = (typed: string): string[] => foldText(typed).match(/[\p{L}\p{N}]+/gu) ?? []

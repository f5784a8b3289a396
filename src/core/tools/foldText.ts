import { plainDigits } from './readNumbers.ts'

/** Letters that Arabic keyboards and habits mix up, with the one that stands for them all. */
const twins: Readonly<Record<string, string>> = { أ: 'ا', إ: 'ا', آ: 'ا', ٱ: 'ا', ة: 'ه', ى: 'ي' }

/**
 * A text as searches compare it: what a person hears as the same word is the same text. The database folds what it
 * stores in the same way (`private.fold_text`).
 */
export function foldText(text: string): string {
  return plainDigits(text.toLowerCase())
    .replace(/[\u0640\u064B-\u065F\u0670]/g, '') // vowel marks, and the line that stretches a word
    .replace(/[أإآٱةى]/g, (letter) => twins[letter] ?? letter)
}

/** The words of a search. Nothing but letters and digits is left, so they may stand in any filter. */
export const searchWords = (typed: string): string[] => foldText(typed).match(/[\p{L}\p{N}]+/gu) ?? []

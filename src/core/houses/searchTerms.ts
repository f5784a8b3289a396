import { foldText, searchWords } from '../tools/foldText.ts'
import { amenitiesNamed } from './amenityNames.ts'
import { arabicNamesOf } from './frenchNames.ts'
import type { House } from './House.ts'

/**
 * For each word of a search, the texts that listings may have for it: the word itself, whole amenities, and whole Arabic
 * names for a French one. A house is found if it has at least one text for each word.
 */
export const searchTerms = (typed: string): string[][] =>
  searchWords(typed).map((word) => [
    word,
    ...amenitiesNamed(word).map((amenity) => `|${amenity}|`),
    ...arabicNamesOf(word).map((name) => ` ${name} `),
  ])

const searchedTexts = new WeakMap<House, string>()

/** The text in which a search looks for a listing, as the database composes it (`private.searched_text`). */
function searchedText(house: House): string {
  let text = searchedTexts.get(house)
  if (text === undefined) {
    const { title, wilaya, address, amenities } = house
    text = foldText(` ${title} ${wilaya} ${address} |${amenities.join('|')}|`)
    searchedTexts.set(house, text)
  }
  return text
}

export const matchesSearch = (house: House, terms: readonly (readonly string[])[]): boolean =>
  terms.every((texts) => texts.some((text) => searchedText(house).includes(text)))

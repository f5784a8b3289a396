import { snakeCase } from '../tools/snakeCase.ts'
import type { House } from './House.ts'
import { listingOptions } from './listingOptions.ts'
import { readFlag } from './readFlag.ts'

const papers: readonly string[] = Object.values(listingOptions.documents)

/** For these papers a listing has flags, so that its owner can also take them back. */
const flagged = [
  ...['building_permit', 'conformity_cert', 'ownership_deed', 'architectural_plan'],
  ...['mortgage_clearance', 'survey_plan', 'development_cert'],
]

/**
 * The papers of a property, each once, and whether the owner holds them. Papers that only some countries know are found
 * only among the amenities. Until the flags have been read, all papers are taken from there.
 */
export function papersOf({ documents, amenities }: House): { key: string; isHeld: boolean }[] {
  const found = new Map<string, { key: string; isHeld: boolean }>()
  // An edited listing may have a paper under both spellings.
  for (const [key, flag] of Object.entries(documents ?? {})) {
    const isHeld = readFlag(flag) || found.get(snakeCase(key))?.isHeld === true
    found.set(snakeCase(key), { key, isHeld })
  }
  for (const key of amenities) {
    const isTold = found.has(key) || (documents && flagged.includes(key))
    if (papers.includes(key) && !isTold) found.set(key, { key, isHeld: true })
  }
  return [...found.values()]
}

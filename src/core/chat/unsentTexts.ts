/** A text to be sent. Every try uses the same id, so that it arrives once. */
export interface UnsentText {
  readonly id: string
  readonly text: string
}

/** The contents of a conversation's text box. They may begin with texts that could not be sent. */
export interface Draft {
  readonly text: string
  readonly returned: readonly UnsentText[]
}

export const noDraft: Draft = { text: '', returned: [] }

/** Splits a draft into the texts to be sent. A returned text that the user has not changed keeps its id. */
export function textsOf({ text, returned }: Draft): UnsentText[] {
  const unchanged: UnsentText[] = []
  let rest = text.trim()
  for (const one of returned) {
    if (rest !== one.text && !rest.startsWith(`${one.text}\n`)) break
    unchanged.push(one)
    rest = rest.slice(one.text.length).trim()
  }
  return rest ? [...unchanged, { id: crypto.randomUUID(), text: rest }] : unchanged
}

/** The length of the longest text in the draft. */
export const longestOf = (draft: Draft): number => Math.max(0, ...textsOf(draft).map(({ text }) => text.length))

/** Joins two drafts, the first one on top. */
export const joined = (one: Draft, other: Draft): Draft => ({
  text: [one.text, other.text].filter((text) => text).join('\n'),
  returned: [...one.returned, ...other.returned],
})

/** Puts texts back into the box, above what was typed since. */
export const takeBack = (draft: Draft, texts: readonly UnsentText[]): Draft =>
  joined({ text: texts.map(({ text }) => text).join('\n'), returned: texts }, draft)

/** Removes the texts from the box that have arrived after all. */
export function withoutArrived(draft: Draft, hasArrived: (id: string) => boolean): Draft {
  if (!draft.returned.some(({ id }) => hasArrived(id))) return draft
  const left = textsOf(draft).filter(({ id }) => !hasArrived(id))
  return {
    text: left.map(({ text }) => text).join('\n'),
    returned: left.filter(({ id }) => draft.returned.some((one) => one.id === id)),
  }
}

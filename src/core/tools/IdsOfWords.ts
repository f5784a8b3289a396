/**
 * Ids for what may be sent again after a lost answer, such as a report: the same words keep theirs, so that they are
 * stored once, and changed words are told as well. What must not be there twice, such as a booking, keeps one id until
 * its form ends instead.
 */
export class IdsOfWords {
  /** A form that is kept on the device keeps the ids too. */
  constructor(private readonly ids = new Map<string, string>()) {}

  /** `words` is all that is sent, in one order. */
  idOf(...words: readonly (string | null)[]): string {
    const key = JSON.stringify(words)
    const id = this.ids.get(key) ?? crypto.randomUUID()
    this.ids.set(key, id)
    return id
  }
}

/**
 * Ids for records that may be sent again after a lost answer, such as reports. The same words keep their id, so that
 * the backend stores them only once. Changed words get a new id, so that they arrive too. A record that must not exist
 * twice, such as a booking, keeps one id until its form ends instead.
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

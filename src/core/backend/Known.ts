/** How the last request ended; "awaited" until there is a first answer. */
export type Reading = 'awaited' | 'done' | 'failed'

/**
 * A value that the backend holds, as far as the app knows it. A failed request keeps the old value. Without a value,
 * `reading` tells why: not read yet, failed, or nothing there.
 */
export interface Known<T> {
  readonly value?: T
  readonly reading: Reading
}

/** Makes the new state of a `Known` value from the present one. */
export type KnownChange<T> = (known: Known<T>) => Known<T>

export const Known = {
  /** The new state after a request. `undefined` as the value means that the request failed. */
  after: <T>(known: Known<T>, value: T | undefined): Known<T> =>
    value === undefined ? { ...known, reading: 'failed' } : { value, reading: 'done' },

  /** For a list that also changes between requests. An empty list counts as known only after an answer. */
  list: <T>(list: readonly T[], reading: Reading): Known<readonly T[]> =>
    list.length || reading === 'done' ? { value: list, reading } : { reading },
}

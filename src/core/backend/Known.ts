/** How the last reading ended, or that it is awaited. */
export type Reading = 'awaited' | 'done' | 'failed'

/**
 * What is known of something that the backend holds. A failure keeps the value, so there are three things to tell apart
 * where no value is: not read yet, not to be read, and nothing there.
 */
export interface Known<T> {
  readonly value?: T
  readonly reading: Reading
}

/** A change of what is known, for the cell that holds it. */
export type KnownChange<T> = (known: Known<T>) => Known<T>

export const Known = {
  /** After a reading; without a value it has failed. */
  after: <T>(known: Known<T>, value: T | undefined): Known<T> =>
    value === undefined ? { ...known, reading: 'failed' } : { value, reading: 'done' },

  /** A list that also changes between its readings. Only an answer tells that there is nothing in it. */
  list: <T>(list: readonly T[], reading: Reading): Known<readonly T[]> =>
    list.length || reading === 'done' ? { value: list, reading } : { reading },
}

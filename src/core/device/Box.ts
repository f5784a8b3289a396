import { clear, createStore, entries, set, type UseStore } from 'idb-keyval'
import { withinTime } from '../tools/withinTime.ts'

/** Some browsers neither open a damaged store nor refuse to. After this time the app stops waiting. */
const patience = 3000

/**
 * A key-value store on the device. Opening reads it into memory, so reading never waits. Writing returns a promise,
 * which rejects on failure. Where the device refuses storage, opening raises, and the caller has to do without the box.
 */
export class Box {
  private constructor(
    private readonly store: UseStore,
    private readonly values: Map<string, unknown>,
  ) {}

  static async open(name: string): Promise<Box> {
    const store = createStore(name, 'values')
    const found = await withinTime(patience, () => entries<string, unknown>(store))
    return new Box(store, new Map(found))
  }

  get(key: string): unknown {
    return this.values.get(key)
  }

  put(key: string, value: unknown): Promise<void> {
    this.values.set(key, value)
    return set(key, value, this.store)
  }

  clear(): Promise<void> {
    this.values.clear()
    return clear(this.store)
  }
}

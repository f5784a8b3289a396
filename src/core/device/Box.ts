import { clear, createStore, entries, set, type UseStore } from 'idb-keyval'
import { withinTime } from '../tools/withinTime.ts'

/** Some browsers neither open a damaged store nor refuse to, and the app would wait for it without end. */
const patience = 3000

/**
 * A key-value store on the device. Opening reads it into memory, so that reading never waits; writing returns at once
 * and fails by its promise. Where the device refuses storage, opening raises, and the caller has to work without the box.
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

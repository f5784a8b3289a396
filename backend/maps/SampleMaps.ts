import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { MapRegion, regionCatalogue } from '../../src/core/maps/MapRegion.ts'
import type { ObjectStore } from '../storage/ObjectStore.ts'

const minute = 60_000

/**
 * The map files of the regions, cut out of a sample of the country. Each is made when somebody first asks for it, or
 * before, in the background, by a thread of their own.
 */
export class SampleMaps {
  private worker: Worker | undefined
  private idle: NodeJS.Timeout | undefined
  /** One file is made after the other. */
  private last: Promise<unknown> = Promise.resolve()
  private isClosed = false

  constructor(private readonly store: ObjectStore) {}

  /** Makes the file at this place of the store, if it is one of a region and not there yet. */
  async make(path: string): Promise<void> {
    const region = MapRegion.byId(/^uploads\/maps\/(\w+)\.mbtiles$/.exec(path)?.[1] ?? '')
    if (!region) return
    const made = this.last.then(async () => {
      if (this.isClosed || (await this.store.open(path))) return
      await this.store.write(path, { type: 'application/vnd.sqlite3', bytes: await this.cut(region.id) })
    })
    this.last = made.catch(() => {})
    await made
  }

  async makeAll(): Promise<void> {
    // Wilayas first: they are small, and most people want one of them.
    for (const { id } of [...regionCatalogue].reverse()) await this.make(`uploads/maps/${id}.mbtiles`)
  }

  async close(): Promise<void> {
    this.isClosed = true
    await this.end()
  }

  private async cut(id: string): Promise<Uint8Array> {
    clearTimeout(this.idle)
    this.worker ??= this.begin()
    this.worker.postMessage(id)
    const [file] = await once(this.worker, 'message')
    // It holds the whole country in its memory.
    this.idle = setTimeout(() => this.end(), minute).unref()
    return file
  }

  private begin(): Worker {
    const worker = new Worker(new URL('./sampleWorker.mjs', import.meta.url))
    const forget = () => {
      if (this.worker === worker) this.worker = undefined
    }
    return worker.once('error', forget).once('exit', forget)
  }

  private async end(): Promise<void> {
    const { worker } = this
    this.worker = undefined
    await worker?.terminate()
  }
}

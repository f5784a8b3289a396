import { MapRegion, regionCatalogue } from '../../src/core/maps/MapRegion.ts'
import type { ObjectStore } from '../storage/ObjectStore.ts'
import { Thread } from './Thread.ts'

/**
 * The map files of the regions, cut out of a sample of the country. Each is made when somebody first asks for it, or
 * before, in the background.
 */
export class SampleMaps {
  private readonly cutter = new Thread<string, Uint8Array>('./cutSamples.ts')
  private readonly making = new Map<string, Promise<void>>()
  private isClosed = false

  constructor(private readonly store: ObjectStore) {}

  /** Makes the file at this place of the store, if it is one of a region and not there yet. */
  make(path: string): Promise<void> {
    const making = this.making.get(path) ?? this.cut(path).finally(() => this.making.delete(path))
    this.making.set(path, making)
    return making
  }

  async makeAll(): Promise<void> {
    // Wilayas first: they are small, and most people want one of them.
    for (const { id } of [...regionCatalogue].reverse()) {
      if (!this.isClosed) await this.make(`uploads/maps/${id}.mbtiles`)
    }
  }

  async close(): Promise<void> {
    this.isClosed = true
    await this.cutter.close()
  }

  private async cut(path: string): Promise<void> {
    const region = MapRegion.byId(/^uploads\/maps\/(\w+)\.mbtiles$/.exec(path)?.[1] ?? '')
    if (!region || (await this.store.open(path))) return
    await this.store.write(path, { type: 'application/vnd.sqlite3', bytes: await this.cutter.ask(region.id) })
  }
}

import type { Database, PreparedStatement, Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import { fileSystemName, installReadOnlyFiles, type ReadableFile } from './readOnlyFiles.ts'

/** Where the maps are: a folder on the device, or files in memory for a test. */
export interface MapFiles {
  /** The keys of the finished maps. If several maps have a tile, the first one answers. */
  keys(): Promise<string[]>
  open(key: string): Promise<ReadableFile>
  remove(key: string): Promise<void>
}

/** The box around a map, in degrees. */
export interface Bounds {
  readonly west: number
  readonly south: number
  readonly east: number
  readonly north: number
}

/** The maps that can be drawn, and what went wrong with the others when they were last opened. */
export interface OpenMaps {
  /** The area of each open map, if its file tells it. */
  readonly bounds: Readonly<Record<string, Bounds | undefined>>
  /** The error of the last map that could not be opened, but was kept. */
  readonly failure?: string
  /** True if a file was no valid map, and has been removed. */
  readonly wasDamaged: boolean
}

interface OpenMap {
  readonly database: Database
  readonly tile: PreparedStatement
  readonly bounds: Bounds | undefined
  isCounted: boolean
}

const tileQuery = 'SELECT tile_data FROM tiles WHERE zoom_level = ? AND tile_column = ? AND tile_row = ?'
const firstWords = 'SQLite format 3\0'
/**
 * Counting the tiles reads the whole file. It is done in short turns, so that requests for tiles are answered in
 * between.
 */
const countingTurn = 10

/** The downloaded maps, opened as databases. They stay open, since their tiles are read from the files one by one. */
export class RegionDatabases {
  private maps = new Map<string, OpenMap>()
  private loading: Promise<void> = Promise.resolve()
  private lastAsked = 0
  private failure: string | undefined
  private wasDamaged = false
  private readonly given: Map<string, ReadableFile>

  constructor(
    private readonly sqlite: Sqlite3Static,
    private readonly files: MapFiles,
  ) {
    this.given = installReadOnlyFiles(sqlite)
  }

  /** Opens the new maps in the folder. The others stay open: a file can't be changed or removed while it is in use. */
  load(): Promise<void> {
    this.loading = this.loading.then(() => this.openNew()).catch((error) => this.tell('Error loading regions', error))
    return this.loading
  }

  /** Returns a tile as it is stored, from the first map that has it. Waits while maps are being opened. */
  async tile(zoom: number, column: number, row: number): Promise<Uint8Array<ArrayBuffer> | undefined> {
    this.lastAsked = performance.now()
    await this.loading
    // In the files the rows are counted from the south.
    const place = [zoom, column, 2 ** zoom - 1 - row]
    for (const { tile } of this.maps.values()) {
      try {
        tile.bind(place)
        const data = tile.step() ? tile.get(0) : null
        // This is a copy, not a part of the engine's own memory.
        if (isPlain(data) && data.length > 0) return data
      } catch {
        // The next map may have the tile.
      } finally {
        tile.resetNoThrow()
      }
    }
    return undefined
  }

  async state(): Promise<OpenMaps> {
    await this.loading
    const bounds = Object.fromEntries([...this.maps].map(([key, map]) => [key, map.bounds]))
    return { bounds, failure: this.failure, wasDamaged: this.wasDamaged }
  }

  /** Closes the file of a map, so that it can be removed or replaced. */
  close(key: string): void {
    const map = this.maps.get(key)
    this.maps.delete(key)
    map?.tile.finalize()
    map?.database.close()
  }

  /** Reads each new map once from end to end, to find damaged ones. Pauses while tiles are being asked for. */
  async count(): Promise<void> {
    for (const [key, map] of this.maps) {
      if (map.isCounted) continue
      map.isCounted = true
      try {
        const tiles = await this.countTiles(map, () => this.maps.get(key) === map)
        if (tiles !== undefined) log(`TileService: Loaded ${key} (${tiles} tiles)`)
      } catch (error) {
        if (this.maps.get(key) === map) await this.refuse(key, error)
      }
    }
  }

  private async openNew(): Promise<void> {
    this.failure = undefined
    const keys = await this.files.keys()
    for (const key of [...this.maps.keys()]) if (!keys.includes(key)) this.close(key)
    for (const key of keys) if (!this.maps.has(key)) await this.openMap(key)
    this.maps = new Map([...this.maps].sort(([a], [b]) => keys.indexOf(a) - keys.indexOf(b)))
    log(`TileService: ${this.maps.size} regions loaded`)
  }

  /** The map is added as soon as it is open: it may have to be closed again before the next one is opened. */
  private async openMap(key: string): Promise<void> {
    let file: ReadableFile | undefined
    try {
      file = await this.files.open(key)
      if (!startsLikeDatabase(file)) throw new Error('file is not a database')
      this.given.set(key, file)
      const filename = `file:${encodeURIComponent(key)}?immutable=1`
      const database = new this.sqlite.oo1.DB({ filename, flags: 'r', vfs: fileSystemName })
      try {
        const tile = database.prepare(tileQuery)
        this.maps.set(key, { database, tile, bounds: boundsOf(database), isCounted: false })
      } catch (error) {
        database.close()
        throw error
      }
    } catch (error) {
      file?.close()
      await this.refuse(key, error)
    }
  }

  /** Removes a file only if it is no valid map. Other errors may pass, such as a locked file or a full memory. */
  private async refuse(key: string, error: unknown): Promise<void> {
    if (!/not a database|malformed/.test(errorText(error))) {
      this.failure = errorText(error)
      return this.tell(`Failed to load ${key}`, error)
    }
    this.close(key)
    this.wasDamaged = true
    log(`TileService: Failed to load ${key}: ${errorText(error)} — deleting corrupt file`)
    await this.files.remove(key).catch((failure) => this.tell(`Failed to delete ${key}`, failure))
  }

  private async countTiles({ database }: OpenMap, isOpen: () => boolean): Promise<number | undefined> {
    const tiles = database.prepare('SELECT zoom_level FROM tiles')
    let count = 0
    try {
      while (true) {
        const end = performance.now() + countingTurn
        while (performance.now() < end) {
          if (!tiles.step()) return count
          count += 1
        }
        do await new Promise((resolve) => setTimeout(resolve, countingTurn))
        while (isOpen() && performance.now() - this.lastAsked < 1000)
        if (!isOpen()) return undefined
      }
    } finally {
      if (isOpen()) tiles.finalize()
    }
  }

  private tell(words: string, error: unknown): void {
    log(`TileService: ${words}: ${errorText(error)}`)
  }
}

const isPlain = (data: unknown): data is Uint8Array<ArrayBuffer> =>
  data instanceof Uint8Array && data.buffer instanceof ArrayBuffer

function startsLikeDatabase(file: ReadableFile): boolean {
  const start = new Uint8Array(firstWords.length)
  const found = file.read(start, { at: 0 })
  if (found < start.length && found < file.getSize()) throw new Error('The file was not read')
  return new TextDecoder().decode(start) === firstWords
}

function boundsOf(database: Database): Bounds | undefined {
  try {
    const value = database.selectValue("SELECT value FROM metadata WHERE name = 'bounds'")
    if (typeof value !== 'string') return undefined
    const parts = value.split(',').map(parseBoundsNumber)
    const [west = 0, south = 0, east = 0, north = 0] = parts
    return parts.length === 4 ? { west, south, east, north } : undefined
  } catch {
    return undefined
  }
}

/** A text that is no number counts as 0. */
function parseBoundsNumber(part: string): number {
  const number = Number(part.trim() || Number.NaN)
  return Number.isFinite(number) ? number : 0
}

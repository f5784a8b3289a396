import { regionCatalogue, wholeCountry } from '../MapRegion.ts'
import { tellMapUsers } from './mapsChannel.ts'

/** A map on this device: its key is a region's id, or "supabase_" and the id of a row in the admins' list. */
export interface RegionFile {
  readonly key: string
  readonly size: number
}

const folderName = 'nuvra_maps'
const ending = '.mbtiles'
/** How often a file that is still being read is asked for again. */
const patience = 20
const isNamed = (error: unknown, name: string) => error instanceof Error && error.name === name
/** There is no file or folder of that name. */
export const isMissing = (error: unknown): boolean => isNamed(error, 'NotFoundError')

const isBackendTile = (key: string) => key.startsWith('supabase_')

/** The zones come first: where maps overlap, the first one answers. */
const places = new Map(regionCatalogue.map((region, place) => [region.id, place]))
const placeOf = (key: string) => places.get(key) ?? places.size

/**
 * The folder of the downloaded maps. A file takes its final name when it is whole, so that whoever finds one may open
 * it. Only the marker of the country pack is empty.
 */
export const mapsFolder = {
  async open(): Promise<FileSystemDirectoryHandle> {
    const root = await navigator.storage.getDirectory()
    return root.getDirectoryHandle(folderName, { create: true })
  },

  /** Of a finished map. */
  nameOf: (key: string): string => key + ending,

  /** The finished maps in the order in which they answer, without the marker of the country pack. */
  async list(): Promise<RegionFile[]> {
    const files = await filesIn(await mapsFolder.open())
    return files
      .filter(({ name, size }) => name.endsWith(ending) && size > 0)
      .map(({ name, size }) => ({ key: name.slice(0, -ending.length), size }))
      .filter(({ key }) => places.has(key) || isBackendTile(key))
      .sort((a, b) => placeOf(a.key) - placeOf(b.key))
  },

  async holds(key: string): Promise<boolean> {
    const file = await fileIn(await mapsFolder.open(), mapsFolder.nameOf(key))
    return file !== undefined && (file.size > 0 || key === wholeCountry.id)
  },

  /** Whoever reads the map is asked to let it go first. */
  async remove(key: string): Promise<void> {
    const folder = await mapsFolder.open()
    tellMapUsers({ release: key })
    for (let tries = 1; ; tries++) {
      try {
        return await folder.removeEntry(mapsFolder.nameOf(key))
      } catch (error) {
        if (isMissing(error)) return
        if (!isNamed(error, 'NoModificationAllowedError') || tries === patience) throw error
        await new Promise((resolve) => setTimeout(resolve, 100))
      }
    }
  },

  /** Everything that lies there, whatever its name. */
  async totalSize(): Promise<number> {
    return sizeOf(await mapsFolder.open())
  },
}

async function filesIn(folder: FileSystemDirectoryHandle): Promise<{ name: string; size: number }[]> {
  const found = []
  for await (const entry of folder.values()) {
    if (entry.kind === 'file') found.push({ name: entry.name, size: (await entry.getFile()).size })
  }
  return found
}

async function sizeOf(folder: FileSystemDirectoryHandle): Promise<number> {
  let sum = 0
  for await (const entry of folder.values()) {
    sum += entry.kind === 'file' ? (await entry.getFile()).size : await sizeOf(entry)
  }
  return sum
}

async function fileIn(folder: FileSystemDirectoryHandle, name: string): Promise<File | undefined> {
  try {
    return await (await folder.getFileHandle(name)).getFile()
  } catch (error) {
    if (isMissing(error)) return undefined
    throw error
  }
}

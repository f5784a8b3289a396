import { isMissing, mapsFolder } from './mapsFolder.ts'

const fontsFolder = async (create = false) => (await mapsFolder.open()).getDirectoryHandle('fonts', { create })

/**
 * The shapes of letters that were fetched once, in a folder for each font, so that maps have them without a network
 * too.
 */
export const keptFonts = {
  async fonts(): Promise<string[]> {
    try {
      const names = []
      for await (const entry of (await fontsFolder()).values()) if (entry.kind === 'directory') names.push(entry.name)
      return names
    } catch (error) {
      if (isMissing(error)) return []
      throw error
    }
  },

  async read(font: string, range: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
    try {
      const folder = await (await fontsFolder()).getDirectoryHandle(font)
      const file = await (await folder.getFileHandle(`${range}.pbf`)).getFile()
      return file.size ? new Uint8Array(await file.arrayBuffer()) : undefined
    } catch (error) {
      if (isMissing(error)) return undefined
      throw error
    }
  },

  async write(font: string, range: string, glyphs: Uint8Array<ArrayBuffer>): Promise<void> {
    if (await keptFonts.read(font, range)) return
    const folder = await (await fontsFolder(true)).getDirectoryHandle(font, { create: true })
    const file = await (await folder.getFileHandle(`${range}.pbf`, { create: true })).createWritable()
    await file.write(glyphs)
    await file.close()
  },
}

import type { Sqlite3Static } from '@sqlite.org/sqlite-wasm'

/** A file that a worker can read directly, without waiting. */
export interface ReadableFile {
  getSize(): number
  read(buffer: Uint8Array, options: { at: number }): number
  close(): void
}

export const fileSystemName = 'maps'

/**
 * Lets SQLite read files of the device where they lie. SQLite's own file systems hide them in a pool, or only work on
 * pages that are cut off from all others. Put a file into the returned map, under the name with which the database is
 * then opened. It is closed together with the database.
 */
export function installReadOnlyFiles({ capi, wasm, vfs }: Sqlite3Static): Map<string, ReadableFile> {
  const files = new Map<string, ReadableFile>()
  const open = new Map<number, ReadableFile>()
  const fileOf = (pointer: number) => {
    const file = open.get(Number(pointer))
    if (!file) throw new Error('This file is not open')
    return file
  }

  // The engine's types leave out the `$` with which the names of its structures' members begin.
  const io = Object.assign(new capi.sqlite3_io_methods(), { $iVersion: 1 })
  const file = new capi.sqlite3_file()
  const system = Object.assign(new capi.sqlite3_vfs(), {
    $iVersion: 1,
    $szOsFile: file.structInfo.sizeof,
    $mxPathname: 512,
  })
  file.dispose()

  // Each member needs a function of its own: the engine remembers a function by the signature of its first use.
  const done = () => () => capi.SQLITE_OK
  vfs.installVfs({
    io: {
      struct: io,
      methods: {
        xRead: (pointer, target, length, at) => {
          try {
            const start = Number(target)
            const memory = wasm.heap8u().subarray(start, start + length)
            const file = fileOf(pointer)
            const found = file.read(memory, { at: Number(at) })
            if (found === length) return 0
            // Only at its end a file may give less. Anywhere else the engine would take a sound map for a damaged one.
            if (Number(at) + found < file.getSize()) return capi.SQLITE_IOERR_READ
            memory.fill(0, found)
            return capi.SQLITE_IOERR_SHORT_READ
          } catch {
            return capi.SQLITE_IOERR_READ
          }
        },
        xFileSize: (pointer, size) => {
          wasm.poke64(size, BigInt(fileOf(pointer).getSize()))
          return 0
        },
        xClose: (pointer) => {
          fileOf(pointer).close()
          open.delete(Number(pointer))
          return 0
        },
        xWrite: () => capi.SQLITE_READONLY,
        xTruncate: () => capi.SQLITE_READONLY,
        xSync: done(),
        xLock: done(),
        xUnlock: done(),
        xCheckReservedLock: (_pointer, answer) => {
          wasm.poke32(answer, 0)
          return 0
        },
        xFileControl: () => capi.SQLITE_NOTFOUND,
        xDeviceCharacteristics: done(),
      },
    },
    vfs: {
      struct: system,
      name: fileSystemName,
      methods: {
        xOpen: (_system, name, pointer, _flags, answer) => {
          const file = files.get(wasm.cstrToJs(name) ?? '')
          if (!file) return capi.SQLITE_CANTOPEN
          open.set(Number(pointer), file)
          const opened = new capi.sqlite3_file(pointer)
          opened.$pMethods = io.pointer
          opened.dispose()
          wasm.poke32(answer, capi.SQLITE_OPEN_READONLY)
          return 0
        },
        xAccess: (_system, _name, _flags, answer) => {
          wasm.poke32(answer, 0)
          return 0
        },
        xDelete: () => capi.SQLITE_READONLY,
        xFullPathname: (_system, name, length, answer) =>
          wasm.cstrncpy(answer, name, length) < length ? 0 : capi.SQLITE_CANTOPEN,
      },
    },
  })
  return files
}

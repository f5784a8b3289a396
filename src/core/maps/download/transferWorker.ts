import { answerCalls } from '../../tools/answerCalls.ts'
import { mapsFolder } from '../files/mapsFolder.ts'
import { FileTransfer, LostConnection } from './FileTransfer.ts'

/** How a run of a transfer ended: the file is there, it was paused or cancelled, or the network is gone. */
export type TransferEnd = 'done' | 'stopped' | 'lost'

const reportPause = 200

/** The transfer of each file, kept so that a later run only fetches the rest. */
const transfers = new Map<string, FileTransfer>()
let stop = new AbortController()

const api = {
  /**
   * Fetches the map, or what is still missing of it. Raises when the file is refused or damaged, and then leaves
   * nothing behind.
   */
  async run(key: string, address: string, report: (arrived: number, total: number) => void): Promise<TransferEnd> {
    stop = new AbortController()
    const { signal } = stop
    const transfer = transfers.get(key) ?? new FileTransfer(address)
    transfers.set(key, transfer)
    let last = Number.NEGATIVE_INFINITY
    const tell = () => {
      const now = performance.now()
      if (now - last < reportPause) return
      last = now
      report(transfer.arrived, transfer.total ?? 0)
    }
    try {
      const file = await (await mapsFolder.unfinished(key)).createSyncAccessHandle()
      try {
        await transfer.run(file, signal, tell)
        file.flush()
      } finally {
        file.close()
      }
      await mapsFolder.finish(key, signal)
      transfers.delete(key)
      return 'done'
    } catch (error) {
      if (signal.aborted) return 'stopped'
      if (error instanceof LostConnection && transfer.arrived > 0) return 'lost'
      await api.discard(key)
      throw error
    }
  },

  stop: (): void => stop.abort(),

  async discard(key: string): Promise<void> {
    transfers.delete(key)
    await mapsFolder.discard(key)
  },
}
export type TransferWorker = typeof api
answerCalls(api)

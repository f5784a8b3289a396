import { proxy } from 'comlink'
import { deviceStore } from '../device/deviceStore.ts'
import { attempt } from '../tools/attempt.ts'
import { workerLink } from '../tools/workerLink.ts'
import { DownloadMgr } from './download/DownloadMgr.ts'
import type { TransferWorker } from './download/transferWorker.ts'
import { downloadStateCell } from './downloadStateCell.ts'
import { mapsFolder } from './files/mapsFolder.ts'
import { keepScreenOn } from './keepScreenOn.ts'
import { mapsOnDevice } from './regionFilesCell.ts'

const transfers = workerLink<TransferWorker>(
  () => new Worker(new URL('./download/transferWorker.ts', import.meta.url), { type: 'module' }),
)

/** The downloads of maps in this window. They go on whichever page is open. */
export const downloadMgr = new DownloadMgr({
  transfer: (key, address, report) => transfers.call((worker) => worker.run(key, address, proxy(report))),
  stop: () => transfers.call((worker) => worker.stop()),
  async discard(keys) {
    for (const key of keys)
      await attempt('DownloadMgr: not removed: ', () => transfers.call((worker) => worker.discard(key)))
  },
  mapsOnDevice,
  remove: mapsFolder.remove,
  async takeTurn() {
    const endTurn = await takeTurn()
    if (!endTurn) return undefined
    // Without this the browser may clear the maps away when the phone gets full.
    void attempt('DownloadMgr: storage may be cleared: ', () => navigator.storage.persist())
    const letScreenGo = keepScreenOn()
    return () => {
      letScreenGo()
      endTurn()
    }
  },
  publish: (event) => deviceStore.set(downloadStateCell, event),
})
addEventListener('online', () => downloadMgr.onNetworkReturned())

/** Removes what downloads have left behind that ended with the app. */
export async function clearLeftovers(): Promise<void> {
  const endTurn = await takeTurn()
  if (!endTurn) return
  await attempt('TileService: leftovers stay: ', mapsFolder.discardAll)
  endTurn()
}

const patience = 1000

/** A turn at the maps' folder, which all windows of the app share. Gives what ends it. */
function takeTurn(): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const wait = { signal: AbortSignal.timeout(patience) }
    const hold = () => new Promise<void>((end) => resolve(end))
    navigator.locks.request('nuvra_maps', wait, hold).catch(() => resolve(undefined))
  })
}

import { proxy } from 'comlink'
import { deviceStore } from '../device/deviceStore.ts'
import { attempt } from '../tools/attempt.ts'
import { workerLink } from '../tools/workerLink.ts'
import { DownloadMgr } from './download/DownloadMgr.ts'
import type { TransferWorker } from './download/transferWorker.ts'
import { downloadStateCell } from './downloadStateCell.ts'
import { mapsFolder } from './files/mapsFolder.ts'
import { takeTurn } from './files/mapsTurn.ts'
import { keepScreenOn } from './keepScreenOn.ts'
import { mapsOnDevice } from './regionFilesCell.ts'

const transfers = workerLink<TransferWorker>(
  () => new Worker(new URL('./download/transferWorker.ts', import.meta.url), { type: 'module' }),
)

/** The map downloads of this window. They go on whatever page is open. */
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
    void mapsFolder.keep()
    const letScreenGo = keepScreenOn()
    return () => {
      letScreenGo()
      endTurn()
    }
  },
  publish: (event) => deviceStore.set(downloadStateCell, event),
})
addEventListener('online', () => downloadMgr.onNetworkReturned())

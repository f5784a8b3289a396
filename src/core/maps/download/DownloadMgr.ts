import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import type { DownloadEvent, DownloadStatus } from '../downloadStateCell.ts'
import { backendTileKey } from '../files/mapsFolder.ts'
import { MapRegion, wholeCountry, zones } from '../MapRegion.ts'
import { fetchRegion, type MapStore } from './fetchRegion.ts'
import type { TransferEnd } from './transferWorker.ts'

export interface Downloads extends MapStore {
  /** Ends the connections of the transfer that is running. */
  stop(): Promise<void>
  /** Removes what has come of a map. */
  discard(keys: readonly string[]): Promise<void>
  /** Of all windows of the app one downloads at a time. Gives what ends the turn, or nothing when another has it. */
  takeTurn(): Promise<(() => void) | undefined>
  publish(event: DownloadEvent): void
}

interface Download {
  readonly regionId: string
  readonly displayName: string
  /** What it leaves unfinished on the device. */
  readonly keys: readonly string[]
  readonly fetch: (store: MapStore, report: (fraction: number) => void) => Promise<TransferEnd>
  status: DownloadStatus
  progress: number
  /** Ends when the present run has returned: two must never write one file. */
  running: Promise<void>
  waitsForNetwork: boolean
  endTurn: () => void
}

/** By the names of the errors: of one that comes from a worker nothing else is left. */
const causes: Partial<Record<string, DownloadEvent['cause']>> = {
  QuotaExceededError: 'full',
  NoRoom: 'full',
  RefusedRange: 'missing',
  NoMap: 'missing',
}

const isUnderWay = ({ status }: Download) => status === 'downloading'

/** Downloads maps, one at a time, and says how it goes on. It may be paused and resumed, and waits for the network. */
export class DownloadMgr {
  private current: Download | undefined
  private isStarting = false

  constructor(private readonly downloads: Downloads) {}

  /** A region of the catalogue, or the whole country. Answers whether it has begun: another one may be under way. */
  startDownload(regionId: string): Promise<boolean> {
    const region = regionId === wholeCountry.id ? wholeCountry : MapRegion.byId(regionId)
    const keys = regionId === wholeCountry.id ? zones.map(({ id }) => id) : [regionId]
    return this.start(regionId, region?.nameAr ?? regionId, keys, (store, report) =>
      fetchRegion(regionId, store, report),
    )
  }

  /** A map of the admins' list. */
  startBackendTileDownload(address: string, id: string, displayName: string): Promise<boolean> {
    const key = backendTileKey(id)
    return this.start(id, displayName, [key], (store, report) =>
      store.transfer(key, address, (arrived, total) => {
        if (total > 0) report(arrived / total)
      }),
    )
  }

  /** What has arrived stays. A map that was whole by then is finished. */
  async pauseDownload(): Promise<void> {
    const download = this.current
    if (download?.status !== 'downloading') return
    this.publish(download, 'paused')
    await this.downloads.stop()
  }

  async resumeDownload(): Promise<void> {
    const download = this.current
    if (download?.status !== 'paused') return
    this.publish(download, 'downloading')
    await download.running
    // Meanwhile it may have ended, or been paused again.
    if (this.current === download && isUnderWay(download)) this.run(download)
  }

  async cancelDownload(): Promise<void> {
    const download = this.current
    if (!download || download.status === 'cancelled') return
    this.publish(download, 'cancelled')
    await this.downloads.stop()
    await download.running
    await this.downloads.discard(download.keys)
    this.end(download)
  }

  /** The network has returned: what was lost with it goes on, what the user has paused does not. */
  onNetworkReturned(): void {
    if (this.current?.waitsForNetwork) void this.resumeDownload()
  }

  private async start(
    regionId: string,
    displayName: string,
    keys: readonly string[],
    fetch: Download['fetch'],
  ): Promise<boolean> {
    if (this.current || this.isStarting) {
      log(`DownloadMgr: Cannot start ${regionId} — another download is active`)
      return false
    }
    this.isStarting = true
    const endTurn = await this.downloads.takeTurn().finally(() => {
      this.isStarting = false
    })
    if (!endTurn) return false
    const download: Download = {
      regionId,
      displayName,
      keys,
      fetch,
      endTurn,
      status: 'downloading',
      progress: 0,
      running: Promise.resolve(),
      waitsForNetwork: false,
    }
    this.current = download
    this.publish(download, 'downloading')
    this.run(download)
    return true
  }

  private run(download: Download): void {
    download.waitsForNetwork = false
    download.running = this.fetch(download)
  }

  private async fetch(download: Download): Promise<void> {
    const { transfer, mapsOnDevice, remove } = this.downloads
    const store: MapStore = {
      mapsOnDevice,
      remove,
      // A pause that comes before the transfer has begun finds nothing to stop there: it must not begin.
      transfer: async (...wishes) => (isUnderWay(download) ? transfer(...wishes) : 'stopped'),
    }
    try {
      const end = await download.fetch(store, (fraction) => {
        if (!isUnderWay(download)) return
        download.progress = Math.min(Math.max(fraction, 0), 1)
        this.publish(download, 'downloading')
      })
      if (download.status === 'cancelled') return
      if (end === 'done') {
        download.progress = 1
        this.finish(download, 'completed')
      } else if (end === 'lost' && isUnderWay(download)) {
        download.waitsForNetwork = true
        this.publish(download, 'paused')
      }
    } catch (error) {
      log(`DownloadMgr: Failed ${download.regionId}: ${errorText(error)}`)
      if (download.status === 'cancelled') return
      this.finish(download, 'failed', error instanceof Error ? causes[error.name] : undefined)
    }
  }

  private finish(download: Download, status: DownloadStatus, cause?: DownloadEvent['cause']): void {
    this.end(download)
    this.publish(download, status, cause)
  }

  private end(download: Download): void {
    download.endTurn()
    if (this.current === download) this.current = undefined
  }

  private publish(download: Download, status: DownloadStatus, cause?: DownloadEvent['cause']): void {
    download.status = status
    const { regionId, displayName, progress } = download
    this.downloads.publish({ regionId, displayName, status, progress, cause })
  }
}

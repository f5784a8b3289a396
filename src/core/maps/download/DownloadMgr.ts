import { errorText } from '../../tools/attempt.ts'
import { log } from '../../tools/log.ts'
import type { DownloadEvent, DownloadStatus } from '../downloadStateCell.ts'
import { backendTileKey } from '../files/mapsFolder.ts'
import { MapRegion, wholeCountry, zones } from '../MapRegion.ts'
import { fetchRegion, type MapStore, type Report } from './fetchRegion.ts'
import type { TransferEnd } from './transferWorker.ts'

export interface Downloads extends MapStore {
  /** Ends the connections of the transfer that is running. */
  stop(): Promise<void>
  /** Removes the unfinished files of these maps. */
  discard(keys: readonly string[]): Promise<void>
  /**
   * Only one window of the app downloads at a time. Returns the function that ends the turn, or nothing when another
   * window has it.
   */
  takeTurn(): Promise<(() => void) | undefined>
  publish(event: DownloadEvent): void
}

interface Download {
  readonly regionId: string
  readonly displayName: string
  /** The maps whose unfinished files it may leave on the device. */
  readonly keys: readonly string[]
  readonly fetch: (store: MapStore, report: Report) => Promise<TransferEnd>
  status: DownloadStatus
  progress: number
  size?: number | undefined
  /** Resolves when the present run has returned: two runs must never write to the same file. */
  running: Promise<void>
  waitsForNetwork: boolean
  endTurn: () => void
}

/** By the names of the errors, since nothing else is left of an error that comes from a worker. */
const causes: Partial<Record<string, DownloadEvent['cause']>> = {
  QuotaExceededError: 'full',
  NoRoom: 'full',
  RefusedRange: 'missing',
  NoMap: 'missing',
}

const isRunning = ({ status }: Download) => status === 'downloading'

/**
 * Downloads maps, one at a time, and publishes the progress. A download can be paused and resumed. When the network is
 * lost, it waits for it.
 */
export class DownloadMgr {
  private current: Download | undefined
  private isStarting = false

  constructor(private readonly downloads: Downloads) {}

  /**
   * Starts the download of a region or of the whole country. Returns false when it could not begin, such as during
   * another one.
   */
  startDownload(regionId: string): Promise<boolean> {
    const region = regionId === wholeCountry.id ? wholeCountry : MapRegion.byId(regionId)
    const keys = regionId === wholeCountry.id ? zones.map(({ id }) => id) : [regionId]
    return this.start(regionId, region?.nameAr ?? regionId, keys, (store, report) =>
      fetchRegion(regionId, store, report),
    )
  }

  /** Starts the download of a map from the admins' list. */
  startBackendTileDownload(address: string, id: string, displayName: string): Promise<boolean> {
    const key = backendTileKey(id)
    return this.start(id, displayName, [key], (store, report) =>
      store.transfer(key, address, (arrived, total) => {
        if (total > 0) report(arrived / total, total)
      }),
    )
  }

  /** Pauses the download, and keeps what has arrived. If the map was complete by then, the download is finished. */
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
    // Meanwhile the download may have ended, or been paused again.
    if (this.current === download && isRunning(download)) this.run(download)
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

  /** Call when the network is back: resumes a download that had lost it, but not one that the user has paused. */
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
      // If the user pauses before the transfer has begun, there is nothing to stop yet: it must not begin at all.
      transfer: async (...wishes) => (isRunning(download) ? transfer(...wishes) : 'stopped'),
    }
    try {
      const end = await download.fetch(store, (fraction, size) => {
        if (!isRunning(download)) return
        download.progress = Math.min(Math.max(fraction, 0), 1)
        download.size = size
        this.publish(download, 'downloading')
      })
      if (download.status === 'cancelled') return
      if (end === 'done') {
        download.progress = 1
        this.finish(download, 'completed')
      } else if (end === 'lost' && isRunning(download)) {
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
    const { regionId, displayName, progress, size } = download
    this.downloads.publish({ regionId, displayName, status, progress, size, cause })
  }
}

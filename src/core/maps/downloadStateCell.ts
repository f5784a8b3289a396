import { atom } from 'jotai/vanilla'

export type DownloadStatus = 'downloading' | 'paused' | 'completed' | 'failed' | 'cancelled'

/** The latest state of a map download. */
export interface DownloadEvent {
  readonly regionId: string
  readonly displayName: string
  readonly status: DownloadStatus
  /** From 0 to 1. */
  readonly progress: number
  /** The bytes of the file that is being fetched, as soon as the server has told them. The whole country has several. */
  readonly size?: number | undefined
  /** Why it failed, where that helps the user: the phone has no room left, or there is no such map to be had. */
  readonly cause?: 'full' | 'missing'
}

/** The latest download. Read this cell from `deviceStore`: a download goes on when another account signs in. */
export const downloadStateCell = atom<DownloadEvent | null>(null)

/** A paused download counts too: what has arrived of it is lost when the app is closed or reloaded. */
export const isUnderWay = (event: DownloadEvent | null): boolean =>
  event?.status === 'downloading' || event?.status === 'paused'

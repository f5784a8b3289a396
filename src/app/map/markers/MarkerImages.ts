import { wrap } from 'comlink'
import type { PinFlags } from './drawPin.ts'
import type { MarkerWorker } from './markerWorker.ts'

let worker: ReturnType<typeof wrap<MarkerWorker>> | undefined

function painter() {
  worker ??= wrap<MarkerWorker>(new Worker(new URL('./markerWorker.ts', import.meta.url), { type: 'module' }))
  return worker
}

/** The pictures are drawn three times as large as they are shown, so that they are sharp on every phone. */
export const markerScale = { pixelRatio: 3 }

/** The pins of all maps. One takes a slow phone a tenth of a second, so they are drawn aside. */
export const MarkerImages = {
  housePin: (flags: PinFlags): Promise<ImageData> => painter().pin(flags, false),
  /** Of a map that shows a single house. */
  detailPin: (flags: PinFlags): Promise<ImageData> => painter().pin(flags, true),
  clusterBadge: (color: string, count: number): Promise<ImageData> => painter().cluster(color, count),
  /** Points upwards, to where the user looks. */
  headingCone: (): Promise<ImageData> => painter().cone(),
}

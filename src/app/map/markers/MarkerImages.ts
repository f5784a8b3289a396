import { workerLink } from '../../../core/tools/workerLink.ts'
import type { PinFlags } from './drawPin.ts'
import type { MarkerWorker } from './markerWorker.ts'

const painter = workerLink<MarkerWorker>(
  () => new Worker(new URL('./markerWorker.ts', import.meta.url), { type: 'module' }),
)

/** The pictures are drawn three times as large as they are shown, so that they are sharp on every phone. */
export const markerScale = { pixelRatio: 3 }

/** The pictures of the pins on all maps. A slow phone needs a tenth of a second for one, so a worker draws them. */
export const MarkerImages = {
  housePin: (flags: PinFlags): Promise<ImageData> => painter.call((worker) => worker.pin(flags, false)),
  /** The pin on a map that shows a single house. */
  detailPin: (flags: PinFlags): Promise<ImageData> => painter.call((worker) => worker.pin(flags, true)),
  clusterBadge: (color: string, count: number): Promise<ImageData> =>
    painter.call((worker) => worker.cluster(color, count)),
  /** The cone that shows where the user looks. It points upwards. */
  headingCone: (): Promise<ImageData> => painter.call((worker) => worker.cone()),
}

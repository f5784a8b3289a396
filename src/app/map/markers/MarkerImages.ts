import { workerLink } from '../../../core/tools/workerLink.ts'
import type { PinFlags } from './drawPin.ts'
import type { MarkerWorker } from './markerWorker.ts'

const painter = workerLink<MarkerWorker>(
  () => new Worker(new URL('./markerWorker.ts', import.meta.url), { type: 'module' }),
)

/** The pictures are drawn three times as large as they are shown, so that they are sharp on every phone. */
export const markerScale = { pixelRatio: 3 }

/** The pins of all maps. One takes a slow phone a tenth of a second, so they are drawn aside. */
export const MarkerImages = {
  housePin: (flags: PinFlags): Promise<ImageData> => painter.call((worker) => worker.pin(flags, false)),
  /** Of a map that shows a single house. */
  detailPin: (flags: PinFlags): Promise<ImageData> => painter.call((worker) => worker.pin(flags, true)),
  clusterBadge: (color: string, count: number): Promise<ImageData> =>
    painter.call((worker) => worker.cluster(color, count)),
  /** Points upwards, to where the user looks. */
  headingCone: (): Promise<ImageData> => painter.call((worker) => worker.cone()),
}

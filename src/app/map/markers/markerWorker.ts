import { transfer } from 'comlink'
import { answerCalls } from '../../../core/tools/answerCalls.ts'
import { clusterSize, drawCluster } from './drawCluster.ts'
import { coneSize, drawCone } from './drawCone.ts'
import { drawPin, type PinFlags, pinSize } from './drawPin.ts'
import type { Brush } from './shapes.ts'

function picture({ width, height }: { width: number; height: number }, draw: (brush: Brush) => void): ImageData {
  const brush = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
  if (!brush) throw new Error('This phone draws no pictures in the background')
  draw(brush)
  const image = brush.getImageData(0, 0, width, height)
  return transfer(image, [image.data.buffer])
}

const api = {
  pin: (flags: PinFlags, isDetail: boolean) => picture(pinSize, (brush) => drawPin(brush, flags, isDetail)),
  cluster: (color: string, count: number) => picture(clusterSize, (brush) => drawCluster(brush, color, count)),
  cone: () => picture(coneSize, drawCone),
}
export type MarkerWorker = typeof api
answerCalls(api)

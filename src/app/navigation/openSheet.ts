import type { ReactNode } from 'react'
import { layers } from './layers.ts'

interface SheetOptions {
  /** False where a tap beside it must not close it. The back gesture closes it all the same. */
  closesOutside?: boolean
}

type SheetContent<Result> = (close: (result?: Result) => void) => ReactNode

/**
 * Opens a sheet at the lower edge. The promise gives what it was closed with, or nothing when the user went back or
 * tapped beside it. It opens at once, in the state in which the opener calls it.
 */
export function openSheet<Result = void>(content: SheetContent<Result>, options: SheetOptions = {}) {
  return open('sheet', content, options)
}

/** The same in the middle of the screen, on a card. */
export function openDialog<Result = void>(content: SheetContent<Result>, options: SheetOptions = {}) {
  return open('dialog', content, options)
}

function open<Result>(kind: 'sheet' | 'dialog', content: SheetContent<Result>, { closesOutside }: SheetOptions) {
  return new Promise<Result | undefined>((resolve) => {
    const layer = layers.add({
      kind,
      entrance: 'push',
      closesOutside: closesOutside ?? true,
      content: content((result) => {
        resolve(result)
        layers.close(layer.id)
      }),
      handOver: () => resolve(undefined),
    })
  })
}

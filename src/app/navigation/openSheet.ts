import type { ReactNode } from 'react'
import { layers } from './layers.ts'

interface SheetOptions {
  /** False if a tap beside it must not close it. The back gesture always does. */
  closesOutside?: boolean
}

type SheetContent<Result> = (close: (result?: Result) => void) => ReactNode

/**
 * Opens a sheet at the lower edge. The promise resolves to what it was closed with, or to `undefined` when the user
 * went back or tapped beside it. The content is made once, so it doesn't follow later changes in its opener.
 */
export function openSheet<Result = void>(content: SheetContent<Result>, options: SheetOptions = {}) {
  return open('sheet', content, options)
}

/** The same as a card in the middle of the screen. */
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

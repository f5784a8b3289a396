import { atom } from 'jotai/vanilla'
import { deviceStore } from '../../core/device/deviceStore.ts'

interface SnackBar {
  readonly id: number
  readonly message: string
  readonly isError: boolean
  readonly iconColor: string
}

/** The messages that wait for their turn; the first one is shown. */
export const snackBarsCell = atom<readonly SnackBar[]>([])

let lastId = 0

/** Confirms something. The colour of its icon tells how it ended: a palette colour such as `var(--success)`. */
export function showSuccessSnackBar(message: string, iconColor = 'var(--success)'): void {
  show({ message, iconColor, isError: false })
}

export function showErrorSnackBar(message: string): void {
  show({ message, iconColor: 'var(--error)', isError: true })
}

function show(bar: Omit<SnackBar, 'id'>): void {
  lastId += 1
  const added = { ...bar, id: lastId }
  deviceStore.set(snackBarsCell, (bars) => {
    const [shown, ...waiting] = bars
    // An error is told at once, and past as soon as there is something newer: a try that went well, or another reason.
    if (bar.isError) return [added, ...waiting]
    if (shown?.isError) return [...waiting, added]
    // The same message twice in a row says nothing new.
    return bars.at(-1)?.message === bar.message ? bars : [...bars, added]
  })
}

export function dismissSnackBar(id: number): void {
  deviceStore.set(snackBarsCell, (bars) => bars.filter((bar) => bar.id !== id))
}

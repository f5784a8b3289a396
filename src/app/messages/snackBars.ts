import { atom } from 'jotai/vanilla'
import { deviceStore } from '../../core/device/deviceStore.ts'

interface SnackBar {
  readonly id: number
  readonly message: string
  readonly iconColor: string
  readonly isError: boolean
}

/** The message on show. A newer one replaces it at once: a message that had to wait might no longer be true. */
export const snackBarCell = atom<SnackBar | null>(null)

let lastId = 0

/**
 * Confirms something. The colour of the icon shows how it ended: a palette colour such as `var(--success)`. Call the
 * returned function to remove the message early, such as when it says that something is under way.
 */
export function showSuccessSnackBar(message: string, iconColor = 'var(--success)'): () => void {
  return show({ message, iconColor, isError: false })
}

export function showErrorSnackBar(message: string): void {
  show({ message, iconColor: 'var(--error)', isError: true })
}

function show(bar: Omit<SnackBar, 'id'>): () => void {
  lastId += 1
  const id = lastId
  deviceStore.set(snackBarCell, { ...bar, id })
  return () => dismissSnackBar(id)
}

export function dismissSnackBar(id: number): void {
  deviceStore.set(snackBarCell, (shown) => (shown?.id === id ? null : shown))
}

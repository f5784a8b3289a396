import { attempt } from '../../tools/attempt.ts'
import { mapsFolder } from './mapsFolder.ts'

const patience = 1000

/**
 * Waits for a turn at the maps' folder, which all windows of the app share. Returns the function that ends the turn, or
 * nothing when another window has it.
 */
export function takeTurn(): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const wait = { signal: AbortSignal.timeout(patience) }
    const hold = () => new Promise<void>((end) => resolve(end))
    navigator.locks.request('nuvra_maps', wait, hold).catch(() => resolve(undefined))
  })
}

/**
 * Removes what is left of downloads that were cut off when the app was closed. Does nothing while another window is
 * downloading.
 */
export async function clearLeftovers(): Promise<void> {
  const endTurn = await takeTurn()
  if (!endTurn) return
  await attempt('TileService: leftovers stay: ', mapsFolder.discardAll)
  endTurn()
}

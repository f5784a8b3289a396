import { attempt } from '../../tools/attempt.ts'
import { mapsFolder } from './mapsFolder.ts'

const patience = 1000

/** A turn at the maps' folder, which all windows of the app share. Gives what ends it; nothing when another has it. */
export function takeTurn(): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const wait = { signal: AbortSignal.timeout(patience) }
    const hold = () => new Promise<void>((end) => resolve(end))
    navigator.locks.request('nuvra_maps', wait, hold).catch(() => resolve(undefined))
  })
}

/** Removes what is left of downloads that ended with the app. One that is under way in another window stays. */
export async function clearLeftovers(): Promise<void> {
  const endTurn = await takeTurn()
  if (!endTurn) return
  await attempt('TileService: leftovers stay: ', mapsFolder.discardAll)
  endTurn()
}

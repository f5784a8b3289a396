import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'

export interface DisplayMode {
  readonly id: number
  readonly width: number
  readonly height: number
  readonly refreshRate: number
}

/** What a screen would have to offer. No browser lets a page choose, so far. */
interface Display {
  supportedModes(): Promise<readonly DisplayMode[]>
  activeMode(): Promise<DisplayMode>
  prefer(id: number): Promise<void>
}

export async function selectHighestRefreshRate(display?: Display): Promise<void> {
  try {
    if (!display) throw new Error('a web page cannot choose it')
    await display.prefer(fastestMode(await display.activeMode(), await display.supportedModes()).id)
  } catch (error) {
    log(`High refresh rate not supported: ${errorText(error)}`)
  }
}

/** The first of the fastest modes that keep the resolution. */
export function fastestMode(active: DisplayMode, supported: readonly DisplayMode[]): DisplayMode {
  return supported.reduce(
    (best, mode) =>
      mode.width === best.width && mode.height === best.height && mode.refreshRate > best.refreshRate ? mode : best,
    active,
  )
}

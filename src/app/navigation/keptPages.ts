import { forgetAtSessionEnd } from '../../core/backend/session.ts'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { currentModeCell, currentUserIdCell } from '../../core/people/AuthController.ts'
import { storedSession } from '../../core/people/storedSession.ts'
import type { UserMode } from '../../core/people/UserRole.ts'
import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'
import { layersCell } from './layers.ts'
import type { PageTable } from './PageTable.ts'
import type { PageAddress } from './pageContent.ts'

/** Where the user was when the page was reloaded, or when the phone took its memory. */
interface KeptPlace {
  readonly userId: string
  readonly mode: UserMode
  readonly tab: number
  /** True if the tab leads back to client mode. */
  readonly returnsToClient?: boolean
  readonly pages: readonly PageAddress[]
}

const key = 'open_pages'

let before: KeptPlace | undefined
forgetAtSessionEnd(() => {
  before = undefined
})

/** The pages that were open before the last reload. */
export const placeBeforeReload = () => before

let tab: Pick<KeptPlace, 'tab' | 'returnsToClient'> = { tab: 1 }

/** The shell calls this with the tab on show. */
export function keepTab(shown: typeof tab): void {
  tab = shown
  write()
}

let pages: PageTable

export function keepPages(table: PageTable): void {
  pages = table
  before = read()
  deviceStore.sub(layersCell, write)
  addEventListener('visibilitychange', write)
}

function write(): void {
  const open = deviceStore.get(layersCell).filter((layer) => layer.phase === 'open' && layer.address)
  const store = open[0]?.store
  // An admin who has come by Google is signed in, but only loaded after typing the PIN.
  const userId = store?.get(currentUserIdCell) || storedSession()?.userId
  const addresses = open.flatMap(({ address }) => address ?? [])
  if (addresses[0]?.name === 'splash') return
  const unasked = addresses.findIndex(({ name }) => pages[name].handsOver)
  try {
    if (!store || !userId) {
      sessionStorage.removeItem(key)
      return
    }
    const place: KeptPlace = {
      userId,
      mode: store.get(currentModeCell),
      ...tab,
      pages: unasked < 0 ? addresses : addresses.slice(0, unasked),
    }
    sessionStorage.setItem(key, JSON.stringify(place))
  } catch (error) {
    log(`[keptPages] not stored: ${errorText(error)}`)
  }
}

function read(): KeptPlace | undefined {
  try {
    const place: KeptPlace | null = JSON.parse(sessionStorage.getItem(key) ?? 'null')
    // A newer build may have dropped a page.
    return place?.pages.every(({ name }) => name in pages) ? place : undefined
  } catch {
    return undefined
  }
}

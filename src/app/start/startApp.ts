import { findFirstPage } from '../../core/flows/findFirstPage.ts'
import { authControllerCell, currentUserCell } from '../../core/state/AuthController.ts'
import type { Store } from '../../core/state/session.ts'
import { placeBeforeReload } from '../navigation/keptPages.ts'
import { replaceAll } from '../navigation/openPages.ts'
import type { PageAddress } from '../navigation/pageContent.ts'
import { requestedTabCell } from '../shell/shellCells.ts'
import { openForceUpdateDialog } from './ForceUpdateDialog.tsx'
import { readUpdateDemand } from './readUpdateDemand.ts'
import { storedSession } from './storedSession.ts'

const steps: readonly [text: string, milliseconds: number][] = [
  ['جاري التهيئة...', 400],
  ['تحميل المحتوى...', 300],
  ['شبه جاهز...', 300],
]
export const readyText = 'جاهز!'
const readyFor = 300

/**
 * Plays the splash while the backend is asked whether this version may still run and who is signed in, then opens the
 * first page. After a reload nobody waits for the play.
 */
export async function startApp(store: Store, show: (text: string) => void, gone: AbortSignal): Promise<void> {
  const updateDemand = readUpdateDemand()
  const firstPage = findFirstPage(store, storedSession()?.userId)
  const pause = (milliseconds: number) =>
    placeBeforeReload() ? undefined : new Promise((resolve) => setTimeout(resolve, milliseconds))

  for (const [text, milliseconds] of steps) {
    show(text)
    await pause(milliseconds)
    if (gone.aborted) return
  }
  const demand = await updateDemand
  if (gone.aborted) return
  show(readyText)
  await pause(readyFor)
  if (gone.aborted) return
  if (demand) openForceUpdateDialog(demand)
  else {
    const name = await firstPage
    if (!gone.aborted) await replaceAll(name === 'taveloShell' ? homePages(store) : [{ name, parameters: {} }])
  }
}

/** The shell, and above it what the same user had open before a reload. */
function homePages(store: Store): PageAddress[] {
  const home: PageAddress<'taveloShell'> = { name: 'taveloShell', parameters: { adminMode: false, askForName: false } }
  const place = placeBeforeReload()
  const wasHome =
    place?.pages[0]?.name === 'taveloShell' &&
    !('adminMode' in place.pages[0].parameters && place.pages[0].parameters.adminMode)
  if (!place || !wasHome || place.userId !== store.get(currentUserCell)?.id) return [home]
  store.get(authControllerCell).setRole(place.mode)
  store.set(requestedTabCell, place.tab)
  return [home, ...place.pages.slice(1)]
}

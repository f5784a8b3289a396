import { atom } from 'jotai/vanilla'
import type { ReactNode } from 'react'
import { presentSession } from '../../core/backend/session.ts'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'
import { showErrorSnackBar } from '../messages/snackBars.ts'
import { appUpdate } from '../start/appUpdate.ts'
import { layers, type NewLayer } from './layers.ts'
import type { PageName, PageParameters, PageResults } from './PageTable.ts'
import { isSheet, type PageAddress, pageContent } from './pageContent.ts'

type Parameters<Name extends PageName> =
  PageParameters[Name] extends Record<string, never> ? [] : [parameters: PageParameters[Name]]
type Result<Name extends PageName> = Name extends keyof PageResults ? PageResults[Name] : undefined

/** How many pages are taking long to load. */
export const slowPagesCell = atom(0)
const patience = 300

/**
 * Opens a page on top of all others. The promise resolves to what the page returns, or to `undefined` when the user
 * just goes back.
 */
export async function openPage<Name extends PageName>(
  name: Name,
  ...[parameters]: Parameters<Name>
): Promise<Result<Name> | undefined> {
  const address = { name, parameters: parameters ?? {} }
  const from = layers.topPage()
  const content = await fetchPage(address)
  // By now the user may be on another page, or the first of two quick taps has already opened this one.
  if (!content || layers.topPage() !== from) return undefined
  return new Promise((resolve) => {
    // `PageResults` has the type of what this page returns.
    const handOver = (result: unknown) => resolve(result as Result<Name> | undefined)
    if (isSheet(name)) layers.add({ kind: 'sheet', entrance: 'push', content, handOver })
    else layers.add({ kind: 'page', entrance: 'push', address, content, handOver })
  })
}

/** Replaces everything that is open by one page. Of two calls the later one wins. */
export function replaceAllPages<Name extends PageName>(name: Name, ...[parameters]: Parameters<Name>) {
  return replaceAll([{ name, parameters: parameters ?? {} }])
}

let replacements = 0
const retryPause = 3000

export async function replaceAll(addresses: readonly PageAddress[]): Promise<void> {
  replacements += 1
  const turn = replacements
  if (isAllThatIsOpen(addresses)) return
  const contents = await fetchAll(addresses, () => turn === replacements)
  if (turn !== replacements) return
  layers.replaceAll(
    addresses.flatMap((address, index): NewLayer[] => {
      const content = contents[index]
      return content ? [{ kind: 'page', entrance: 'fade', address, content, handOver: () => {} }] : []
    }),
  )
}

/** The user can't stay on the old page, so the first page is asked for until it arrives. */
async function fetchAll(addresses: readonly PageAddress[], isWanted: () => boolean): Promise<ReactNode[]> {
  const contents = await Promise.all(addresses.map((address) => fetchPage(address, { isReplaced: true })))
  if (contents[0] || !isWanted()) return contents
  await new Promise((resolve) => setTimeout(resolve, retryPause))
  return fetchAll(addresses, isWanted)
}

function isAllThatIsOpen(addresses: readonly PageAddress[]): boolean {
  const open = layers.open()
  return (
    open.every((layer) => layer.store === presentSession.store()) &&
    JSON.stringify(open.map((layer) => layer.address)) === JSON.stringify(addresses)
  )
}

/** Closes the top layer with this result. The last page stays. */
export function closeTopRoute(result?: unknown): void {
  const top = layers.top()
  if (top) layers.close(top.id, result)
}

/**
 * Replaces the user's pages by the sign-in page whenever a session ends, for whatever reason. The splash stays: it
 * opens the next page itself, after checking whether this version of the app may still run.
 */
export function leavePagesOfEndedSessions(): void {
  presentSession.watch(() => {
    const before = replacements
    setTimeout(() => {
      if (layers.topPage()?.address?.name === 'splash') return
      const isStale = layers.open().some((layer) => layer.store !== presentSession.store())
      if (isStale && replacements === before) replaceAllPages('auth')
    })
  })
}

interface Fetching {
  /** Tells the user why the page is not there. */
  tell?: (failure: string) => void
  /** True if the page takes the place of everything that is open. */
  isReplaced?: boolean
}

/**
 * Returns a page that is ready to be shown. After a failure the user gets a message, and `undefined` is returned. If
 * the network has come back meanwhile, the message would be wrong, so this tries again instead.
 */
export async function fetchPage(address: PageAddress, fetching: Fetching = {}): Promise<ReactNode> {
  const { tell = showErrorSnackBar, isReplaced } = fetching
  const change = (by: number) => deviceStore.set(slowPagesCell, (count) => count + by)
  let isSlow = false
  const timer = setTimeout(() => {
    isSlow = true
    change(1)
  }, patience)
  let isNetworkBack = false
  const noteReturn = () => {
    isNetworkBack = true
  }
  addEventListener('online', noteReturn)
  try {
    return await pageContent(address)
  } catch (error) {
    log(`[openPage] ${address.name} could not be fetched: ${errorText(error)}`)
    const build = await appUpdate.reloadIfOutdated({ isReplaced })
    if (build === 'current' && isNetworkBack) return await fetchPage(address, fetching)
    if (build === 'sending') tell('جارِ الإرسال الآن — افتح هذه الصفحة بعد اكتماله')
    if (build === 'outdated') tell('صدر تحديث للتطبيق — أعد تشغيله لفتح هذه الصفحة')
    if (build === 'shutOut') tell('تعذّر فتح الصفحة — أعد تشغيل التطبيق لفتحها')
    if (build === 'current') tell('تعذّر فتح الصفحة — تحقق من اتصالك بالإنترنت')
    return undefined
  } finally {
    removeEventListener('online', noteReturn)
    clearTimeout(timer)
    if (isSlow) change(-1)
  }
}

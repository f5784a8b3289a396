import { presentSession } from '../../core/backend/session.ts'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { downloadStateCell, isUnderWay } from '../../core/maps/downloadStateCell.ts'
import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'
import { layers, layersCell } from '../navigation/layers.ts'
import { addHasDataCell } from '../shell/shellCells.ts'

const storeAddress: string = import.meta.env.VITE_STORE_URL ?? ''
const checkEvery = 60 * 60 * 1000
const longAbsence = 60 * 1000
/** The build that was left already: where the phone has lost the kept files, a second reload would not help. */
const leftKey = 'left_build'

let registration: ServiceWorkerRegistration | undefined
let reloadsWhenTaken = false
let absence: ReturnType<typeof setTimeout> | undefined

/**
 * The installed app and its newest build. A new build is fetched in the background and then waits: it takes over when
 * the app starts, or while the user looks elsewhere and nothing that he typed would be lost.
 */
export const appUpdate = {
  async start(): Promise<void> {
    if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return
    let isInUse = false
    addEventListener('pointerdown', () => (isInUse = true), { once: true })
    try {
      navigator.serviceWorker.addEventListener('controllerchange', () => {
        if (reloadsWhenTaken) location.reload()
      })
      if (!navigator.serviceWorker.controller) await firstPageShown()
      registration = await navigator.serviceWorker.register('/sw.js')
      // On a slow phone the user may have begun by now.
      if (!isInUse && !takeOverIfWaiting()) await appUpdate.reloadIfOutdated()
      document.addEventListener('visibilitychange', () => {
        clearTimeout(absence)
        absence = setTimeout(() => document.hidden && isQuiet() && takeOverIfWaiting(), longAbsence)
      })
      setInterval(() => void registration?.update().catch(() => undefined), checkEvery)
    } catch (error) {
      log(`[appUpdate] The app is not kept on this device: ${errorText(error)}`)
    }
  },

  /**
   * A newer build may come into force under an open page, by another window or while the page loads. The files of the
   * page's own build are gone then, so it begins anew. Answers whether it does.
   */
  async reloadIfOutdated(): Promise<boolean> {
    const script = document.querySelector<HTMLScriptElement>('script[type=module]')?.src
    if (!script || !navigator.serviceWorker?.controller || (await caches.match(script))) return false
    if (sessionStorage.getItem(leftKey) === script) return false
    sessionStorage.setItem(leftKey, script)
    location.reload()
    return true
  },

  /** At the user's wish: the newest build at once or, where this is the newest, the store. */
  async fetchNewest(): Promise<void> {
    await registration?.update().catch(() => undefined)
    const coming = registration?.installing
    if (coming) await installed(coming)
    if (!takeOverIfWaiting() && storeAddress.startsWith('https://')) window.open(storeAddress, '_blank', 'noopener')
  },
}

/** On a first visit all files of the app are still to come: those that the user waits for go before those to be kept. */
function firstPageShown(): Promise<void> {
  return new Promise((resolve) => {
    const stop = deviceStore.sub(layersCell, () => {
      const name = layers.topPage()?.address?.name
      if (name === 'splash' || name === 'linkReturn') return
      stop()
      resolve()
    })
  })
}

function takeOverIfWaiting(): boolean {
  const waiting = registration?.waiting
  if (!waiting || !navigator.serviceWorker.controller) return false
  reloadsWhenTaken = true
  waiting.postMessage({ type: 'SKIP_WAITING' })
  return true
}

/** Only the first page is open, and nothing is typed, picked or on its way to this phone that a reload would lose. */
function isQuiet(): boolean {
  const texts = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(
    'textarea, input:not([type=checkbox], [type=radio], [type=range], [type=file])',
  )
  return (
    layers.open().length === 1 &&
    !presentSession.store().get(addHasDataCell) &&
    !isUnderWay(deviceStore.get(downloadStateCell)) &&
    [...texts].every((field) => field.value === '')
  )
}

function installed(worker: ServiceWorker): Promise<void> {
  return new Promise((resolve) => {
    worker.addEventListener('statechange', () => worker.state !== 'installing' && resolve())
  })
}

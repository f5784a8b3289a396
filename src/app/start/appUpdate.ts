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
/** So long the browser waits at most before it changes over to a new build. */
const longestRest = 40 * 1000
/** The build that was left already: where the phone has lost the kept files, a second reload would not help. */
const leftKey = 'left_build'

let registration: ServiceWorkerRegistration | undefined
/** Since this page was loaded, somebody has touched it or pressed a key. */
let isInUse = false
/** The user has asked for the newest build, and waits for it. */
let isWished = false
let absence: ReturnType<typeof setTimeout> | undefined

/**
 * The installed app and its newest build. A new build is fetched in the background and then waits: it takes over when
 * the app starts, or while the user looks elsewhere. The browser lets the old build rest first, for up to half a minute,
 * and then tells every open window. Each begins anew only if nothing is lost by it; else the new build is there at its
 * next start.
 */
export const appUpdate = {
  async start(): Promise<void> {
    if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return
    const { serviceWorker } = navigator
    for (const type of ['pointerdown', 'keydown', 'input']) {
      addEventListener(type, () => (isInUse = true), { once: true, capture: true })
    }
    try {
      // At a first visit the app's files come from the network, and are those of the build that is kept then.
      const isUpdate = serviceWorker.controller !== null
      serviceWorker.addEventListener('controllerchange', () => {
        if (isUpdate && (isWished || losesNothing())) location.reload()
      })
      if (!isUpdate) await firstPageShown()
      registration = await serviceWorker.register('/sw.js')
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
   * page's own build are gone then, so it begins anew, unless that takes away what is being written. Answers whether it
   * does.
   */
  async reloadIfOutdated(): Promise<boolean> {
    const script = document.querySelector<HTMLScriptElement>('script[type=module]')?.src
    if (!script || !navigator.serviceWorker?.controller || (await caches.match(script))) return false
    if (sessionStorage.getItem(leftKey) === script || isWriting()) return false
    sessionStorage.setItem(leftKey, script)
    location.reload()
    return true
  },

  /** At the user's wish: the newest build at once or, where this is the newest, the store or a new start. */
  async fetchNewest(): Promise<void> {
    await registration?.update().catch(() => undefined)
    const coming = registration?.installing
    if (coming) await installed(coming)
    isWished = takeOverIfWaiting()
    if (isWished) await new Promise((resolve) => setTimeout(resolve, longestRest))
    else if (storeAddress.startsWith('https://')) {
      window.open(storeAddress, '_blank', 'noopener')
      return
    }
    // The demand for an update may have been taken back meanwhile.
    location.reload()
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
  waiting.postMessage({ type: 'SKIP_WAITING' })
  return true
}

const losesNothing = () => (document.hidden ? isQuiet() : !isInUse && !isUnderWay(deviceStore.get(downloadStateCell)))

/** Only the first page is open, and nothing is typed, picked or on its way to this phone that a reload would lose. */
const isQuiet = () =>
  layers.open().length === 1 &&
  !presentSession.store().get(addHasDataCell) &&
  !isUnderWay(deviceStore.get(downloadStateCell)) &&
  !isFilled('textarea, input:not([type=checkbox], [type=radio], [type=range], [type=file])')

/** A text is being written, or a question answered: both are gone after a reload, other than the open pages. */
const isWriting = () => layers.top()?.kind !== 'page' || isFilled('textarea')

const isFilled = (fields: string) =>
  [...document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(fields)].some(({ value }) => value !== '')

function installed(worker: ServiceWorker): Promise<void> {
  return new Promise((resolve) => {
    worker.addEventListener('statechange', () => worker.state !== 'installing' && resolve())
  })
}

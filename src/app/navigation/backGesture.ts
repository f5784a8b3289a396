/**
 * The phone's back gesture, for the whole app.
 *
 * The browser doesn't know what is open in the app. It only has a few history entries, numbered from 0, which all lead
 * to the same page. While something can be closed, the app stands on an entry above the lowest one. Each gesture moves
 * one entry down, and the app itself then closes one thing. So no old entry exists that could show an outdated page.
 *
 * Chrome skips entries that were added without a touch. So each touch adds one, until there are enough for several
 * quick gestures. When they run short without a touch, the app moves up to the highest one again.
 */
const enough = 5

let isWanted: () => boolean | undefined = () => undefined
let isLeaving = false
/** The browser is opening another site. A step through the history would stop it now. */
let isAway = false
let standing = 0
let highest = 0
/** The entry to which the app itself is moving through the history. Until it arrives, the app stands on another one. */
let destination: number | undefined

export const backGesture = {
  /** `wanted` tells whether the app has something to close, if it knows, and `take` closes it. */
  start(wanted: () => boolean | undefined, take: () => void): void {
    isWanted = () => (isAway ? undefined : !isLeaving && wanted())
    standing = highest = presentEntry()
    addEventListener('pageshow', ({ persisted }) => {
      if (!persisted) return
      destination = undefined
      backGesture.comeBack()
    })
    addEventListener('popstate', () => {
      // The app didn't cause this step: the gesture came before the other site was open, and has stopped it.
      if (destination === undefined) isAway = false
      const gestures = destination === 0 ? 0 : standing - presentEntry()
      standing = presentEntry()
      destination = undefined
      if (isWanted() && standing < 2 && standing < highest) move(highest)
      for (let gesture = 0; gesture < gestures && isWanted() !== false; gesture += 1) take()
      settle()
    })
    addEventListener('pointerdown', () => {
      isLeaving = false
      settle()
    })
    addEventListener('click', ({ isTrusted }) => isTrusted && isWanted() && !isMoving() && standing < enough && add())
  },

  /** Call after each change of what is open. */
  settle,

  /**
   * Call before the app opens another site in its own place. The new entry removes all entries ahead of the app, so
   * that the length of the history can be trusted. Returns how many entries the browser has up to the app's lowest one.
   */
  goAway(): number {
    isAway = true
    standing = presentEntry()
    add()
    return history.length - standing
  },

  /** Call when the other site was not opened, or when the user has come back from it. */
  comeBack(): void {
    isAway = false
    settle()
  },

  /**
   * Call when the user wants to leave the app. A page can't close it, so the next gesture does, unless the user touches
   * the app before.
   */
  letGo(): void {
    isLeaving = true
    settle()
  },
}

const presentEntry = () => (typeof history.state === 'number' ? history.state : 0)
const isMoving = () => destination !== undefined && destination !== presentEntry()

function settle(): void {
  if (isMoving()) return
  if (isWanted() && standing === 0) add()
  else if (isWanted() === false && standing > 0) move(0)
}

function add(): void {
  standing += 1
  highest = standing
  history.pushState(standing, '')
}

function move(entry: number): void {
  destination = entry
  history.go(entry - presentEntry())
}

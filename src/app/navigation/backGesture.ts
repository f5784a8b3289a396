/**
 * The back gesture of the phone, for the whole app.
 *
 * The browser knows nothing of what is open in the app, only a few entries, numbered from 0, that all lead to the same
 * page. While something can be closed the app stands above the lowest one. Each gesture leads an entry down, and the app
 * takes its own step back. So no old entry exists that could show a page of long ago.
 *
 * Chrome passes over entries that were added without a touch, so each touch adds one, until there are enough for a thumb
 * in a hurry. Where they run short without a touch, the app returns to the highest.
 */
const enough = 5

let isWanted: () => boolean | undefined = () => undefined
let isLeaving = false
/** The browser is on its way to another site. A step through the history now would stop it. */
let isAway = false
let standing = 0
let highest = 0
/** Where a step of our own through the history leads. Until it arrives the app stands elsewhere. */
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
      // Not a step of our own: the gesture came before the other page did, and has stopped it.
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

  /** To be called after each change of what is open. */
  settle,

  /**
   * To be called before the app opens a page of another site in its own place. The new entry cuts off all that lay ahead
   * of the app, so that the length of the history can be trusted. Returns how many entries the browser has up to the
   * lowest one of the app.
   */
  goAway(): number {
    isAway = true
    standing = presentEntry()
    add()
    return history.length - standing
  },

  /** The other page was not opened, or the user has returned from it. */
  comeBack(): void {
    isAway = false
    settle()
  },

  /** A page cannot close the app; the next gesture does it, unless the user goes on instead. */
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

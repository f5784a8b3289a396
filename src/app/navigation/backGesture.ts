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
let standing = 0
let highest = 0
/** Where a step of our own through the history leads. Until it arrives the app stands elsewhere. */
let destination: number | undefined

export const backGesture = {
  /** `wanted` tells whether the app has something to close, if it knows, and `take` closes it. */
  start(wanted: () => boolean | undefined, take: () => void): void {
    isWanted = () => !isLeaving && wanted()
    standing = highest = presentEntry()
    addEventListener('popstate', () => {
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

  /** How many pages the browser remembers from its first to the lowest entry of the app. */
  entriesUpToApp: () => history.length - highest,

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

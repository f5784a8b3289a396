/**
 * The back gesture of the phone, for the whole app.
 *
 * The browser knows only two entries of this app, whatever is open in it. While something can be closed the app stands
 * on the upper one; the gesture leads to the lower one, the app takes its own step back and returns to the upper entry.
 * So no old entry exists that could show a page of long ago, and no entry is ever added without a touch, for which
 * Chrome would make the next gesture leave the app.
 */
const upperEntry = 'upper'

let isWanted = () => false
/** A step of ours through the history is on its way: the next `popstate` tells that it has arrived. */
let isMoving = false
let isLeaving = false

export const backGesture = {
  /** `wanted` tells whether the app has something to close, `take` closes it. */
  start(wanted: () => boolean, take: () => void): void {
    isWanted = () => wanted() && !isLeaving
    addEventListener('popstate', () => {
      if (isMoving) {
        isMoving = false
        settle()
      } else if (!isOnUpperEntry() && isWanted()) {
        move(1)
        take()
      } else {
        settle()
      }
    })
    addEventListener('pointerdown', () => {
      if (!isLeaving) return
      isLeaving = false
      settle()
    })
    settle()
  },

  /** To be called after each change of what is open. */
  settle,

  /** A page cannot close the app; the next gesture does it, unless the user goes on instead. */
  letGo(): void {
    isLeaving = true
    settle()
  },
}

const isOnUpperEntry = () => history.state === upperEntry

function settle(): void {
  if (isMoving || isWanted() === isOnUpperEntry()) return
  if (isWanted()) history.pushState(upperEntry, '')
  else move(-1)
}

function move(steps: number): void {
  isMoving = true
  history.go(steps)
}

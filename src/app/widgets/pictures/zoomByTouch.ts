import { type Point, settled, wholePicture, type Zoom, zoomedAround } from './zoom.ts'

interface TouchActions {
  onTap: () => void
  /** Called after a quick pull downwards on a picture that is not zoomed. */
  onFlingDown: () => void
}

/** A finger that moves less than this has tapped. */
const slack = 10
/** How long to wait for a second tap. */
const doubleTapTime = 250
const doubleTapScale = 2.5
/** In pixels a second. */
const flingSpeed = 300
/** How long a picture that is let go glides on, in seconds at its last speed. */
const glide = 0.15

/**
 * Zooms a picture with two fingers or a double tap, and moves it with one. Only the picture's transform changes, so
 * nothing is laid out or drawn again. While the picture is whole, sideways moves are left to the pager around it.
 */
export function zoomByTouch(frame: HTMLElement, picture: HTMLImageElement, actions: TouchActions): () => void {
  const fingers = new Map<number, Point>()
  let zoom = wholePicture
  let start: Point = zoom
  let isTap = false
  let speed: Point = { x: 0, y: 0 }
  let lastMove = 0
  let waitingTap: ReturnType<typeof setTimeout> | undefined

  function show(next: Zoom, isGliding: boolean): void {
    zoom = next
    picture.style.transition = isGliding ? 'transform var(--smooth) var(--ease-out)' : 'none'
    picture.style.transform = `translate(${zoom.x}px, ${zoom.y}px) scale(${zoom.scale})`
    // If the page itself was zoomed before, only the browser can make it small again, so it keeps its gestures.
    const isPageEnlarged = (visualViewport?.scale ?? 1) > 1
    frame.style.touchAction = isPageEnlarged ? 'manipulation' : zoom.scale > 1 ? 'none' : 'pan-x'
  }

  const atRest = (next: Zoom) => {
    const size = { width: picture.naturalWidth || 1, height: picture.naturalHeight || 1 }
    return settled(next, { width: frame.clientWidth, height: frame.clientHeight }, size)
  }

  function place({ clientX, clientY }: PointerEvent): Point {
    const { left, top, width, height } = frame.getBoundingClientRect()
    return { x: clientX - left - width / 2, y: clientY - top - height / 2 }
  }

  function press(event: PointerEvent): void {
    if (event.button !== 0) return
    fingers.set(event.pointerId, place(event))
    frame.setPointerCapture(event.pointerId)
    isTap = fingers.size === 1
    start = place(event)
    speed = { x: 0, y: 0 }
    lastMove = event.timeStamp
  }

  function move(event: PointerEvent): void {
    const from = fingers.get(event.pointerId)
    if (!from) return
    const before = { middle: middleOf(fingers), spread: spreadOf(fingers) }
    const to = place(event)
    fingers.set(event.pointerId, to)
    if (distance(start, to) > slack) isTap = false

    if (fingers.size > 1) {
      const factor = before.spread > 0 ? spreadOf(fingers) / before.spread : 1
      show(zoomedAround(zoom, factor, before.middle, middleOf(fingers)), false)
      return
    }
    const seconds = Math.max(1, event.timeStamp - lastMove) / 1000
    speed = { x: (to.x - from.x) / seconds, y: (to.y - from.y) / seconds }
    lastMove = event.timeStamp
    if (zoom.scale > 1) show(atRest({ ...zoom, x: zoom.x + to.x - from.x, y: zoom.y + to.y - from.y }), false)
  }

  function release(event: PointerEvent): void {
    if (!fingers.delete(event.pointerId) || fingers.size > 0) return
    if (event.type === 'pointerup' && isTap) {
      tap(start)
      return
    }
    const wasWhole = zoom.scale === 1
    // If the finger rests before it leaves, the picture doesn't glide.
    const isMoving = event.timeStamp - lastMove < 50
    const { x, y } = isMoving ? speed : { x: 0, y: 0 }
    if (!wasWhole) show(atRest({ ...zoom, x: zoom.x + x * glide, y: zoom.y + y * glide }), true)
    else if (event.type === 'pointerup' && y > flingSpeed && y > Math.abs(x)) actions.onFlingDown()
  }

  function tap(point: Point): void {
    if (waitingTap === undefined) {
      waitingTap = setTimeout(() => {
        waitingTap = undefined
        actions.onTap()
      }, doubleTapTime)
      return
    }
    clearTimeout(waitingTap)
    waitingTap = undefined
    show(zoom.scale > 1 ? wholePicture : atRest(zoomedAround(zoom, doubleTapScale, point, point)), true)
  }

  const listening = new AbortController()
  const { signal } = listening
  const settle = () => show(atRest(zoom), false)
  settle()
  // The phone is turned, or the page around the picture is enlarged.
  visualViewport?.addEventListener('resize', settle, { signal })
  frame.addEventListener('pointerdown', press, { signal })
  frame.addEventListener('pointermove', move, { signal })
  frame.addEventListener('pointerup', release, { signal })
  frame.addEventListener('pointercancel', release, { signal })
  return () => {
    listening.abort()
    clearTimeout(waitingTap)
  }
}

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

function middleOf(fingers: ReadonlyMap<number, Point>): Point {
  const [a, b = a] = fingers.values()
  return a && b ? { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 } : wholePicture
}

function spreadOf(fingers: ReadonlyMap<number, Point>): number {
  const [a, b] = fingers.values()
  return a && b ? distance(a, b) : 0
}

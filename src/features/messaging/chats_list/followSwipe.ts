/** Here the phone's own back gesture begins. */
const edge = 24
/** From here on the finger means a swipe, and no tap. */
const slack = 10
/** So far across, as a share of its width, the row is let go. */
const enough = 0.35

/** Moves a row sideways under the finger. What is swiped far enough asks, and comes back unless the answer is yes. */
export function followSwipe(row: HTMLElement, onSwipe: () => Promise<boolean>): () => void {
  const end = new AbortController()
  let startX: number | undefined
  let distance = 0
  let wasMoved = false

  const move = (to: number) => {
    distance = to
    wasMoved ||= to !== 0
    row.style.transform = to ? `translateX(${to}px)` : ''
    row.toggleAttribute('data-swiped', to !== 0)
  }
  const release = async () => {
    startX = undefined
    row.removeAttribute('data-held')
    if (Math.abs(distance) < enough * row.offsetWidth) return move(0)
    move(Math.sign(distance) * row.offsetWidth)
    if (!(await onSwipe())) move(0)
  }

  const listen = <Type extends keyof HTMLElementEventMap>(
    type: Type,
    step: (event: HTMLElementEventMap[Type]) => void,
  ) => row.addEventListener(type, step, { signal: end.signal, capture: true })
  listen('pointerdown', ({ clientX, button }) => {
    wasMoved = false
    const isInside = clientX > edge && clientX < innerWidth - edge
    if (isInside && button === 0 && !distance) startX = clientX
  })
  listen('pointermove', ({ clientX, pointerId }) => {
    if (startX === undefined || (!distance && Math.abs(clientX - startX) < slack)) return
    if (!distance) row.setPointerCapture(pointerId)
    row.setAttribute('data-held', '')
    move(clientX - startX || 1)
  })
  listen('pointerup', () => startX !== undefined && void release())
  listen('pointercancel', () => {
    if (startX === undefined) return
    distance = 0
    void release()
  })
  // The tap that ends a swipe opens nothing.
  listen('click', (event) => wasMoved && event.stopPropagation())
  return () => end.abort()
}

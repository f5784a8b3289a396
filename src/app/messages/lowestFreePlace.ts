import { isVisible } from '../navigation/isVisible.ts'
import { topLayer } from '../navigation/topLayer.ts'

/** The distance between a message and what is above or below it. */
const gap = 8
/** A button doesn't count as covered if this much of it can still be tapped. */
const enoughToHit = 44

const fields = 'input, textarea, select, label'

/** The cost of covering something: a message moves up by as many pixels to avoid it. */
const costs = {
  /**
   * Things that the user can't scroll out from under the message: a page's bar, a dialog's buttons, the field in use.
   */
  still: { button: 10_000, field: 1000 },
  scrolled: { button: 150, field: 90 },
}

interface Obstacle {
  readonly top: number
  readonly bottom: number
  readonly cost: number
}

/**
 * How far up a message has to be so that it covers no button that is needed next. Pages don't have to do anything for
 * this: the function looks at what can be touched on the screen. A message that covers nothing important stays at
 * `present`.
 */
export function lowestFreePlace(room: DOMRect, height: number, present?: number): number {
  const obstacles = obstaclesIn(room)
  const costAt = (lift: number) => {
    const [top, bottom] = [room.bottom - lift - height - gap, room.bottom - lift + gap]
    const covered = obstacles.filter(
      (place) =>
        place.top < bottom && place.bottom > top && Math.max(top - place.top, place.bottom - bottom) < enoughToHit,
    )
    // On a small phone there may be no free place at all: then one button is covered rather than the whole tab bar.
    const isStill = ({ cost }: Obstacle) => cost >= costs.still.field
    const scrolled = covered.filter((place) => !isStill(place)).map(({ cost }) => cost)
    return covered.filter(isStill).reduce((sum, { cost }) => sum + cost, lift + Math.max(0, ...scrolled))
  }
  if (present !== undefined && costAt(present) < costs.still.field) return present
  const places = [0, ...obstacles.map(({ top }) => room.bottom - top + gap)]
  return places
    .filter((lift) => lift >= 0 && lift + height <= room.height)
    .reduce((best, lift) => (costAt(lift) < costAt(best) ? lift : best), 0)
}

function obstaclesIn(room: DOMRect): Obstacle[] {
  const layer = topLayer()
  const controls = layer?.querySelectorAll<HTMLElement>(`button, a[href], [role="button"], ${fields}`) ?? []
  return [...controls].flatMap((control) => {
    const { top, bottom, left, right } = control.getBoundingClientRect()
    const isBeside = right <= room.left || left >= room.right || bottom <= room.top || top >= innerHeight
    if (isBeside || bottom === top || !isVisible(control)) return []
    const scroller = scrollerAround(control, layer)
    const view = scroller?.getBoundingClientRect()
    if (view && (bottom <= view.top || top >= view.bottom)) return []
    const kind = control.matches(fields) ? 'field' : 'button'
    const isStill = !scroller || control === document.activeElement || (kind === 'button' && endsIn(scroller, bottom))
    return { top, bottom, cost: costs[isStill ? 'still' : 'scrolled'][kind] }
  })
}

/** The element that moves the control when the user scrolls. */
function scrollerAround(control: HTMLElement, layer: HTMLElement | undefined): HTMLElement | undefined {
  for (let view: HTMLElement | null = control; view && view !== layer; view = view.parentElement) {
    const { position, overflowY } = getComputedStyle(view)
    if (position === 'sticky') return undefined
    if (/auto|scroll/.test(overflowY) && view.scrollHeight > view.clientHeight + 1) return view
  }
  return undefined
}

/** Whether something at this height is in the last row of buttons, such as the one that sends a form, and is in sight. */
function endsIn(scroller: HTMLElement, bottom: number): boolean {
  const last = [...scroller.querySelectorAll('button')].at(-1)?.getBoundingClientRect()
  return !!last && last.top < bottom && last.bottom <= scroller.getBoundingClientRect().bottom
}

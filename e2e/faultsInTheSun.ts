import type { Locator } from 'playwright-core'

/**
 * What of a part of the page cannot be read in the sun (contrast below 4.5) or hit with a thumb (less than 44 px), each
 * with its figure. Texts that are painted with a gradient are not judged.
 */
export const faultsInTheSun = (part: Locator): Promise<string[]> =>
  part.evaluate((root) => {
    type Color = readonly number[]
    const paper = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })
    /** Lays a colour over an opaque one. */
    function over(color: string, below: Color): Color {
      if (!paper) throw new Error('no canvas')
      for (const layer of [`rgb(${below})`, color]) {
        paper.fillStyle = layer
        paper.fillRect(0, 0, 1, 1)
      }
      return [...paper.getImageData(0, 0, 1, 1).data].slice(0, 3)
    }
    function behind(element: Element | null): Color {
      if (!element) return [255, 255, 255]
      const own = over(getComputedStyle(element).backgroundColor, behind(element.parentElement))
      const before = getComputedStyle(element, '::before')
      const isBackdrop = before.position === 'absolute' && Number.parseFloat(before.width) > 20
      return isBackdrop ? over(before.backgroundColor, own) : own
    }
    function brightness(color: Color): number {
      const [red = 0, green = 0, blue = 0] = color.map((part) => {
        const share = part / 255
        return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
      })
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue
    }
    function contrast(text: string, element: Element): number {
      const below = behind(element)
      const [dark = 0, light = 0] = [brightness(over(text, below)), brightness(below)].sort((a, b) => a - b)
      return (light + 0.05) / (dark + 0.05)
    }
    function isAt(element: Element, x: number, y: number): boolean {
      const met = document.elementFromPoint(x, y)
      return !!met && element.contains(met)
    }
    /** What scrolls may lie partly under what stands still. */
    function isCovered(element: Element): boolean {
      const { x, width, top, bottom } = element.getBoundingClientRect()
      return !isAt(element, x + width / 2, top + 2) || !isAt(element, x + width / 2, bottom - 2)
    }
    /** How far a finger may be from the middle, up and down or to the sides, and still hit. */
    function reach(element: Element, across: number, down: number): number {
      const { x, y, width, height } = element.getBoundingClientRect()
      const hits = (way: number) => isAt(element, x + width / 2 + across * way, y + height / 2 + down * way)
      let [from, to] = [0, 0]
      while (from > -30 && hits(from - 0.5)) from -= 0.5
      while (to < 30 && hits(to + 0.5)) to += 0.5
      return to - from
    }

    const faults: string[] = []
    for (const element of root.querySelectorAll('*')) {
      const style = getComputedStyle(element)
      const box = element.getBoundingClientRect()
      const isInSight = box.width > 1 && box.top >= 0 && box.bottom <= innerHeight
      if (!isInSight) continue
      const ownText = [...element.childNodes].map((node) => (node.nodeType === 3 ? node.textContent : '')).join('')
      const name = (ownText || element.getAttribute('aria-label') || element.textContent || '').trim()
      if (ownText.trim() && style.backgroundClip !== 'text') {
        const figure = contrast(style.color, element)
        if (figure < 4.5) faults.push(`${name}: contrast ${figure.toFixed(2)}`)
      }
      if (element.matches('button') && !isCovered(element)) {
        const size = Math.min(reach(element, 1, 0), reach(element, 0, 1))
        if (size < 43) faults.push(`${name}: ${size} px`)
      }
    }
    return [...new Set(faults)]
  })

import type { Locator } from 'playwright-core'

/**
 * The texts of a place that stand out from their ground by less than 4.5 to 1, each look once. What cannot be used does
 * not count.
 */
export const hardToRead = (place: Locator): Promise<string[]> =>
  place.evaluate((root) => {
    const pixel = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })
    if (!pixel) throw new Error('There is no canvas')

    /** Paints colours over each other, and measures how bright the result is. */
    function brightness(colors: string[]): number {
      if (!pixel) return 0
      for (const color of ['white', ...colors]) {
        pixel.fillStyle = color
        pixel.fillRect(0, 0, 1, 1)
      }
      const [red = 0, green = 0, blue = 0] = [...pixel.getImageData(0, 0, 1, 1).data].map((part) => {
        const share = part / 255
        return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
      })
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue
    }

    const found = new Map<string, string>()
    const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const { textContent: text, parentElement: holder } = texts.currentNode
      if (!text?.trim() || !holder?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue
      if (holder.closest('[data-state=past], [inert]')) continue
      const { color, fontSize, backgroundClip, backgroundImage } = getComputedStyle(holder)
      const grounds: string[] = []
      for (let layer: Element | null = holder; layer; layer = layer.parentElement) {
        grounds.unshift(getComputedStyle(layer).backgroundColor)
      }
      const isGradient = backgroundClip === 'text'
      for (const letters of isGradient ? (backgroundImage.match(/(rgb|color)\([^)]*\)/g) ?? []) : [color]) {
        const [dark = 0, bright = 0] = [brightness(grounds), brightness([...grounds, letters])].sort((a, b) => a - b)
        const contrast = (bright + 0.05) / (dark + 0.05)
        if (contrast < 4.5) found.set(`${holder.className} ${letters}`, `${contrast.toFixed(1)} ${fontSize} ${text}`)
      }
    }
    return [...found.values()]
  })

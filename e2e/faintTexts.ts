import type { Locator } from 'playwright-core'

/** The texts that stand out too little from what lies behind them to be read in the sun, each with its contrast. */
export const faintTexts = (within: Locator): Promise<string[]> =>
  within.evaluate((root) => {
    const dot = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })
    if (!dot) throw new Error('no canvas')

    /** What is seen where these colours lie over each other, the lowest first. */
    const blend = (colors: string[]) => {
      dot.clearRect(0, 0, 1, 1)
      for (const color of colors) {
        dot.fillStyle = color
        dot.fillRect(0, 0, 1, 1)
      }
      return [...dot.getImageData(0, 0, 1, 1).data]
    }
    const brightness = (colors: string[]) => {
      const [red = 0, green = 0, blue = 0] = blend(colors).map((part) => {
        const share = part / 255
        return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
      })
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue
    }

    const faint: string[] = []
    const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const element = texts.currentNode.parentElement
      if (!element?.checkVisibility({ opacityProperty: true })) continue
      const behind: string[] = []
      for (let around: Element | null = element; around; around = around.parentElement) {
        behind.unshift(getComputedStyle(around).backgroundColor)
      }
      const { color, backgroundClip, backgroundImage } = getComputedStyle(element)
      const letters = backgroundClip === 'text' ? backgroundImage.match(/(rgb|color)\([^)]*\)/g) : [color]
      for (const letter of letters ?? []) {
        const [dark = 0, bright = 0] = [brightness(behind), brightness([...behind, letter])].sort((a, b) => a - b)
        const contrast = (bright + 0.05) / (dark + 0.05)
        if (contrast < 4.5) faint.push(`${texts.currentNode.textContent} ${contrast.toFixed(1)}`)
      }
    }
    return faint
  })

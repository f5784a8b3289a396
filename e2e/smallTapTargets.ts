import type { Locator } from 'playwright-core'

/** The buttons that are too small for a thumb: less than 44 px wide or high. Partly hidden buttons don't count. */
export const smallTapTargets = (place: Locator): Promise<string[]> =>
  place.getByRole('button').evaluateAll((buttons) =>
    buttons.flatMap((button) => {
      const { x, y, width, height, top, bottom } = button.getBoundingClientRect()
      const isHit = (across: number, down: number) => {
        const met = document.elementFromPoint(x + width / 2 + across, y + height / 2 + down)
        return !!met && button.contains(met)
      }
      // A button that scrolls may be partly under a fixed bar.
      const isWhole = top >= 0 && bottom <= innerHeight && isHit(0, 2 - height / 2) && isHit(0, height / 2 - 2)
      if (!isWhole) return []

      const reach = (across: number, down: number) => {
        let way = 0
        while (way < 30 && isHit(across * (way + 0.5), down * (way + 0.5))) way += 0.5
        return way
      }
      const size = Math.min(reach(1, 0) + reach(-1, 0), reach(0, 1) + reach(0, -1))
      // Half a pixel at each end may fall to the neighbour.
      return size < 43 ? [`${button.getAttribute('aria-label') ?? button.textContent}: ${size} px`] : []
    }),
  )

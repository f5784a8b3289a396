/** A finger that aims at the first letter may land so many pixels beside it. */
const slack = 12

const pen = document.createElement('canvas').getContext('2d')

/**
 * French and numbers stand on the right, but end there. Who taps into the empty space beside them wants to go on or to
 * erase, as in an Arabic text: the cursor comes behind them, where browsers would put it before them.
 */
export function endBesideText(): void {
  addEventListener('click', ({ target, clientX }) => {
    if (!pen || !(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
    if (target.selectionStart !== target.selectionEnd) return
    const { direction, textAlign, font, paddingRight } = getComputedStyle(target)
    if (direction !== 'ltr' || textAlign !== 'right') return
    pen.font = font
    const textEnd = target.getBoundingClientRect().right - Number.parseFloat(paddingRight)
    if (clientX < textEnd - pen.measureText(lineAtCursor(target)).width - slack) {
      // A field for e-mail addresses tells no cursor, and lets none be set.
      getSelection()?.modify('move', 'forward', 'lineboundary')
    }
  })
}

function lineAtCursor({ value, selectionStart }: HTMLInputElement | HTMLTextAreaElement): string {
  const start = value.lastIndexOf('\n', (selectionStart ?? 0) - 1) + 1
  return value.slice(start).split('\n', 1)[0] ?? ''
}

type Field = HTMLInputElement | HTMLTextAreaElement

/** In pixels: how far a finger that aims at a letter may land beside it. */
const slack = 12

/**
 * French and numbers are aligned to the right, but also end there. A user who taps into the empty space beside a line
 * wants to go on typing or to erase, as in an Arabic text. So this puts the cursor behind the line; browsers put it
 * before the line. A tap below any text puts it at the end of the text; Android puts it into the last line.
 */
export function endBesideText(): void {
  addEventListener('click', ({ target, clientX, clientY }) => {
    if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
    const { selectionStart, selectionEnd } = target
    if (selectionStart !== selectionEnd) return
    if (target instanceof HTMLTextAreaElement && clientY > bottomOf(target)) {
      target.setSelectionRange(target.textLength, target.textLength)
      return
    }
    const { textAlign, direction, unicodeBidi } = getComputedStyle(target)
    // With "plaintext" each line has a direction of its own.
    if (textAlign !== 'right' || (direction !== 'ltr' && unicodeBidi !== 'plaintext')) return
    const line = lineFrom(target, selectionStart ?? 0)
    if (!line || clientX > line.left - slack) return
    if (target.type === 'email') {
      // Such a field has no `setSelectionRange`. But a new value moves its cursor to the end.
      const { value } = target
      target.value = ''
      target.value = value
    } else if (selectionStart !== null) target.setSelectionRange(line.end, line.end)
  })
}

/** The styles that decide where the letters of a field are. */
const layout = [
  ...['width', 'box-sizing', 'padding', 'border', 'font', 'letter-spacing', 'tab-size', 'white-space', 'overflow-wrap'],
  ...['unicode-bidi', 'direction', 'text-align'],
]

/** Fields don't tell where their letters are. So this lays out a text as the field does, at the top of the page. */
function layOut(field: Field, text: Text): HTMLElement {
  const copy = document.createElement('div')
  const style = getComputedStyle(field)
  for (const name of layout) copy.style.setProperty(name, style.getPropertyValue(name))
  Object.assign(copy.style, {
    position: 'fixed',
    top: 0,
    left: `${field.getBoundingClientRect().left}px`,
    // On a computer the scroll bar takes some of the width.
    overflowY: field.scrollHeight > field.clientHeight ? 'scroll' : 'hidden',
  })
  // A field of one line doesn't tell that it never breaks the line.
  if (field instanceof HTMLInputElement) copy.style.whiteSpace = 'pre'
  copy.append(text)
  document.body.append(copy)
  return copy
}

/** Where the last line of the field's text ends. */
function bottomOf(field: HTMLTextAreaElement): number {
  const text = new Text(field.value)
  const copy = layOut(field, text)
  const range = new Range()
  range.selectNodeContents(text)
  const { bottom } = range.getBoundingClientRect()
  copy.remove()
  return field.getBoundingClientRect().top - field.scrollTop + bottom
}

/**
 * The line that begins at this place of the text, as it is on the screen: its left edge, and the place of its end. None
 * if no letter follows, or if that letter isn't the leftmost of its line.
 */
function lineFrom(field: Field, start: number): { left: number; end: number } | undefined {
  const paragraphStart = field.value.slice(0, start).lastIndexOf('\n') + 1
  const text = new Text(field.value.slice(paragraphStart).split('\n', 1)[0])
  const first = start - paragraphStart
  if (first === text.length) return undefined
  const copy = layOut(field, text)
  const range = new Range()
  const letterAt = (place: number) => {
    range.setStart(text, place)
    range.setEnd(text, place + 1)
    // For the first letter of a line, Safari also gives the end of the line before.
    return [...range.getClientRects()].at(-1) ?? range.getBoundingClientRect()
  }
  const { left, top } = letterAt(first)
  let end = first
  while (end < text.length && letterAt(end).top <= top) end += 1
  range.selectNodeContents(text)
  const isLeftmost = [...range.getClientRects()].every((part) => part.top !== top || part.left >= left)
  copy.remove()
  // Behind the space at which a line is broken, the cursor would be in the next line.
  const line = end < text.length ? text.data.slice(0, end).trimEnd() : text.data
  return isLeftmost ? { left, end: paragraphStart + line.length } : undefined
}

const textFields = 'textarea, input:not([type=checkbox], [type=radio], [type=range])'

/** Room for the fixed parts above and below the form. */
const room = 80

/**
 * The open keyboard takes half of the page. This scrolls the field in use into the visible half, together with the
 * button that sends it, if both have room.
 */
export function keepFieldInSight(): void {
  addEventListener('resize', showField)
  // Not at once: the page would move away under the finger, and the tap's end would miss the field.
  addEventListener('focusin', () => requestAnimationFrame(showField))
}

function showField(): void {
  const field = document.activeElement
  if (!field?.matches(textFields)) return
  const button = field.closest('form')?.querySelector('[type=submit]') ?? buttonAfter(field)
  if (button && button.getBoundingClientRect().bottom - field.getBoundingClientRect().top < innerHeight - room) {
    button.scrollIntoView({ block: 'nearest' })
  }
  field.scrollIntoView({ block: 'nearest' })
}

function buttonAfter(field: Element): Element | undefined {
  const buttons = field.closest('section, main, [role=dialog]')?.querySelectorAll('button') ?? []
  return [...buttons].find((button) => field.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING)
}

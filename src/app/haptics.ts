/** What the finger feels when a control has heard it. A phone that cannot, or may not, stays still. */
const buzz = (milliseconds: number) => () => {
  navigator.vibrate?.(milliseconds)
}

export const lightHaptic = buzz(10)
export const mediumHaptic = buzz(20)
export const selectionHaptic = buzz(5)

/** Vibrates to confirm a touch. Nothing happens on a phone that can't vibrate, or may not. */
const buzz = (milliseconds: number) => () => {
  navigator.vibrate?.(milliseconds)
}

export const lightHaptic = buzz(10)
export const mediumHaptic = buzz(20)
export const selectionHaptic = buzz(5)

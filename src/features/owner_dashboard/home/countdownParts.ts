const second = 1000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

/** The time left in whole days, hours, minutes and seconds. */
export const countdownParts = (timeLeft: number) => [
  { label: 'يوم', value: Math.floor(timeLeft / day) },
  { label: 'ساعة', value: Math.floor(timeLeft / hour) % 24 },
  { label: 'دقيقة', value: Math.floor(timeLeft / minute) % 60 },
  { label: 'ثانية', value: Math.floor(timeLeft / second) % 60 },
]

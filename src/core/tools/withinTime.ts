/** Runs a step, and gives it up when it takes too long: what it still brings reaches nobody. */
export async function withinTime<T>(milliseconds: number, step: () => Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No answer in time')), milliseconds)
  })
  try {
    return await Promise.race([step(), end])
  } finally {
    clearTimeout(timer)
  }
}

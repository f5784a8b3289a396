/** Runs a step, and raises when it takes too long. A result that comes later is dropped. */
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

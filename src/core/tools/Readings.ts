/**
 * Keeps order among requests that read the same thing. An answer that arrives late never replaces a newer one, and a
 * caller who only needs the present value can share the request that is already under way.
 */
export class Readings<T = void> {
  private begun = 0
  private newest = 0
  private underWay: Promise<T> | undefined

  /**
   * Call when a request starts. Call the result when its answer arrives: false means that a newer request has answered
   * already.
   */
  begin(): () => boolean {
    this.begun += 1
    const turn = this.begun
    return () => {
      if (turn < this.newest) return false
      this.newest = turn
      return true
    }
  }

  /** Reads, or waits for the request that is already under way, unless `outdate` was called since that one started. */
  share(read: () => Promise<T>): Promise<T> {
    if (this.underWay) return this.underWay
    const reading = read().finally(() => {
      if (this.underWay === reading) this.underWay = undefined
    })
    this.underWay = reading
    return reading
  }

  /** Call after a change: the requests under way may have been answered before it, so their answers are dropped. */
  outdate(): void {
    this.newest = this.begun + 1
    this.underWay = undefined
  }
}

/**
 * Readings of one thing. Of several under way at once, an older one may not replace what a newer one has brought; and
 * who only wants to know shares the one that is under way.
 */
export class Readings<T = void> {
  private begun = 0
  private newest = 0
  private underWay: Promise<T> | undefined

  /** For a reading that begins now. What it returns tells, once the answer is there, whether that is still news. */
  begin(): () => boolean {
    this.begun += 1
    const turn = this.begun
    return () => {
      if (turn < this.newest) return false
      this.newest = turn
      return true
    }
  }

  /** Who asks while a reading runs gets its answer, unless something has changed since that began. */
  share(read: () => Promise<T>): Promise<T> {
    if (this.underWay) return this.underWay
    const reading = read().finally(() => {
      if (this.underWay === reading) this.underWay = undefined
    })
    this.underWay = reading
    return reading
  }

  /** Something has changed: what is being read just now may not know of it. */
  outdate(): void {
    this.newest = this.begun + 1
    this.underWay = undefined
  }
}

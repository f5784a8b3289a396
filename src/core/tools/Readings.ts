/** Of several readings of one thing under way at once, an older one may not replace what a newer one has brought. */
export class Readings {
  private begun = 0
  private newest = 0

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

  /** Something has changed: what is being read just now may not know of it. */
  outdate(): void {
    this.newest = this.begun + 1
  }
}

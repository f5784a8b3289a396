let underWay = 0

/** What is on its way to the backend. A reload would cut it off, and nobody would tell the user: so ask here first. */
export const sending = {
  isUnderWay: () => underWay > 0,

  /**
   * A request that writes a row or a file counts by itself. Call this for what calls a function of the database, or takes
   * several steps: while the next one is being prepared, no request is under way.
   */
  async during<T>(step: () => Promise<T>): Promise<T> {
    underWay += 1
    try {
      return await step()
    } finally {
      underWay -= 1
    }
  },
}

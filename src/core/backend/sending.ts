let underWay = 0

/**
 * Counts the changes that are being sent to the backend. A reload would cut them off without a word to the user, so
 * check here before a reload.
 */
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

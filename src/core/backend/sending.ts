let underWay = 0

/**
 * Counts the changes that are being sent to the backend. A reload would cut them off without a word to the user, so
 * check here before a reload.
 */
export const sending = {
  isUnderWay: () => underWay > 0,

  /**
   * Requests that write a row or a file are counted without this. Use it for a change that calls a function of the
   * database, or that takes several steps: between two steps no request is under way.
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

/** An error whose text is meant for the user: shown or joined to a text, it is its message and nothing else. */
export class AppError extends Error {
  override toString(): string {
    return this.message
  }
}

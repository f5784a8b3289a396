import type { ContentfulStatusCode } from 'hono/utils/http-status'

/** What the client is told, in the words and with the code of the hosted service. */
export class AuthError extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly code: string,
    message: string,
  ) {
    super(message)
  }
}

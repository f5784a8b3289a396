import { AppError } from '../tools/AppError.ts'

/** The backend was not reached. It has refused nothing. */
export class NoConnectionError extends AppError {
  constructor() {
    super('تعذّر الاتصال — تحقق من اتصالك بالإنترنت')
  }
}

/**
 * Call before sending anything that the user waits for. With an old token and no network the backend's client would
 * first try to renew the token for half a minute.
 */
export function needNetwork(): void {
  if (globalThis.navigator?.onLine === false) throw new NoConnectionError()
}

import { AppError } from '../tools/AppError.ts'

/** Nobody has refused anything: the backend was not reached. */
export class NoConnectionError extends AppError {
  constructor() {
    super('تعذّر الاتصال — تحقق من اتصالك بالإنترنت')
  }
}

/**
 * Before anything that a user waits for is sent. With an old token and no network the backend's client would ask for a
 * new one for half a minute before it sends anything.
 */
export function needNetwork(): void {
  if (globalThis.navigator?.onLine === false) throw new NoConnectionError()
}

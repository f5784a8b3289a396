type Listener = (status: number) => void

const listeners = new Set<Listener>()

/**
 * Calls the listener each time the database refuses a request for lack of rights or for an old token, or when a row
 * that was asked for or changed is not there.
 */
export function whenRefused(listener: Listener): void {
  listeners.add(listener)
}

/** Call with each answer of the tables. */
export async function hearRefusal(answer: Response, method = 'GET'): Promise<void> {
  if (await isDenied(answer, method)) for (const listener of listeners) listener(answer.status)
}

/** Changing rows that the user may not change gives no error, but an empty list of changed rows. */
async function isDenied(answer: Response, method: string): Promise<boolean> {
  if ([401, 403, 406].includes(answer.status)) return true
  return answer.ok && (method === 'PATCH' || method === 'DELETE') && (await answer.clone().text()) === '[]'
}

import { backendClock } from '../device/backendClock.ts'
import { isRow, type Row } from './row.ts'

/**
 * Changes the auth service's answers before the client reads them, since the client would misunderstand some of them.
 */
export async function readAuthAnswer(answer: Response, address: string): Promise<Response> {
  const said: unknown = await answer
    .clone()
    .json()
    .catch(() => undefined)
  if (address.includes('grant_type=refresh_token') && !isDecision(answer.status, said)) {
    return new Response(answer.body, { status: 503, headers: answer.headers })
  }
  if (!isRow(said)) return answer
  const { expires_at, expires_in, ...session } = said
  if (typeof expires_at !== 'number' || typeof expires_in !== 'number') return answer
  backendClock.learn(new Date((expires_at - expires_in) * 1000))
  // The client would compare this time with the phone's clock, which may be wrong. Without it, it counts from now on.
  return new Response(JSON.stringify({ ...session, expires_in }), answer)
}

/**
 * The client signs the user out when a new token is refused. But only the auth service itself knows whether the user is
 * still signed in, and it says why not with a code. A gateway's page or message, too many requests or a project that is
 * paused say nothing about that: passed on as 503, they make the client try again.
 */
const isDecision = (status: number, said: unknown): boolean =>
  isRow(said) && ('access_token' in said || ((status === 400 || status === 403) && isCoded(said)))

/** The code stands in `error_code`, in newer versions of the service in `code`, in old ones in `error`. */
const isCoded = ({ error_code, code, error }: Row): boolean =>
  typeof (error_code ?? code) === 'string' || error === 'invalid_grant'

import { createHash, randomBytes } from 'node:crypto'
import type { Transaction } from '@electric-sql/pglite'

export const newToken = () => randomBytes(24).toString('base64url')

/** Whoever reads the database can use none of its tokens. */
export const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

/** Mail links serve an hour; a code is exchanged by the page that it opens. */
const minutes = { signup: 60, recovery: 60, exchange: 5 }

export interface OneTimeToken {
  purpose: keyof typeof minutes
  user_id: string
  /** Only who holds the secret behind it can exchange the code. */
  code_challenge: string | null
}

export async function issueToken(transaction: Transaction, token: OneTimeToken): Promise<string> {
  const { purpose, user_id, code_challenge } = token
  const secret = newToken()
  await transaction.query(
    `insert into auth.one_time_tokens (hash, purpose, user_id, code_challenge, expires_at)
     values ($1, $2, $3, $4, now() + $5 * interval '1 minute')`,
    [hashOf(secret), purpose, user_id, code_challenge, minutes[purpose]],
  )
  return secret
}

/** Uses a token up. Nothing comes back for one that is unknown, used or too old. */
export async function redeemToken(
  transaction: Transaction,
  purpose: OneTimeToken['purpose'],
  secret: string,
): Promise<OneTimeToken | undefined> {
  const { rows } = await transaction.query<OneTimeToken & { good: boolean }>(
    'delete from auth.one_time_tokens where hash = $1 and purpose = $2 returning *, expires_at > now() as good',
    [hashOf(secret), purpose],
  )
  return rows[0]?.good ? rows[0] : undefined
}

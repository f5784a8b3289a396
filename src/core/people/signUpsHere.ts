import { preferences } from '../device/preferences.ts'

interface SignUp {
  readonly email: string
  readonly mailedAt: number
  /** Set when somebody else may have signed up with the address before: the account then has his password. */
  readonly name?: string
}

const key = 'sign_ups_here'
const minute = 60_000
/** The longest time for which the link in a mail can be good. */
const day = 24 * 60 * minute
const age = ({ mailedAt }: SignUp) => Math.abs(Date.now() - mailedAt)

const read = (): SignUp[] => {
  const kept: SignUp[] = JSON.parse(preferences.get(key) ?? '[]')
  return kept.filter((signUp) => age(signUp) < day)
}
const write = (signUps: SignUp[]) => void preferences.set(key, JSON.stringify(signUps))
const without = (email: string | undefined) => read().filter((signUp) => signUp.email !== email)

/**
 * The sign-ups of this device that wait for their confirmation. The link in the mail signs in here, and on no other
 * device.
 */
export const signUpsHere = {
  find: (email: string | undefined) => read().find((signUp) => signUp.email === email),
  note: (email: string, name?: string) => write([...without(email), { email, mailedAt: Date.now(), name }]),
  forget: (email: string | undefined) => write(without(email)),

  /** Each new mail makes the link in the one before it worthless, so the next one has to wait a little. */
  wasJustMailed(email: string): boolean {
    const signUp = signUpsHere.find(email)
    return signUp !== undefined && age(signUp) < 10 * minute
  },
}

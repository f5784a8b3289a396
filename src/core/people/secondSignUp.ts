import { preferences } from '../device/preferences.ts'

const key = 'second_sign_up'

/**
 * An account that waits for its confirmation keeps the password of its first sign-up, even if a stranger made that.
 * When this device signs up again for the same address with another password, the account is noted here. Its user
 * chooses a new password when the link in the mail is opened.
 */
export const secondSignUp = {
  note: (accountId: string, name: string) => void preferences.set(key, JSON.stringify([accountId, name])),
  forget: () => void preferences.remove(key),

  /** The name typed at that sign-up, if it was for this account. */
  nameFor(accountId: string | undefined): string | undefined {
    const [noted, name]: string[] = JSON.parse(preferences.get(key) ?? '[]')
    return accountId !== undefined && noted === accountId ? name : undefined
  },
}

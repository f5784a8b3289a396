import { preferences } from '../device/preferences.ts'

const key = 'second_sign_up'

/**
 * An account that waits for its confirmation keeps the password of its first sign-up, whoever made that. Noted here is
 * the account for which this device has asked again with another password: who opens its link chooses a new one.
 */
export const secondSignUp = {
  note: (accountId: string) => void preferences.set(key, accountId),
  isOf: (accountId: string | undefined) => accountId !== undefined && preferences.get(key) === accountId,
  forget: () => void preferences.remove(key),
}

import { storedSession } from '../../../core/people/storedSession.ts'

/**
 * A hidden field beside a new password. It tells the phone's password manager which account the password belongs to.
 */
export const OwnAddressField = ({ address = storedSession()?.email ?? '' }) => (
  <input type="email" autoComplete="username" value={address} readOnly hidden />
)

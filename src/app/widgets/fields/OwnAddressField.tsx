import { storedSession } from '../../../core/people/storedSession.ts'

/** Unseen beside a new password: tells the phone's password manager whose it is. */
export const OwnAddressField = () => (
  <input type="email" autoComplete="username" value={storedSession()?.email ?? ''} readOnly hidden />
)

import { preferences } from '../device/preferences.ts'

const key = 'confirmation_mail_sent_at'
const rest = 10 * 60_000

/** Each new mail makes the link in the one before it worthless, so the next one has to wait a little. */
export const confirmationMail = {
  wasJustSent: () => Math.abs(Date.now() - Number(preferences.get(key))) < rest,
  noteSent: () => void preferences.set(key, String(Date.now())),
}

import type { AppUser } from '../../../core/people/AppUser.ts'
import { hasTrustData, trustLevel, trustScore } from '../../../core/people/trustScore.ts'

const looks = {
  none: { color: 'var(--text-muted)', emoji: '', word: '' },
  high: { color: 'var(--success)', emoji: '🟢', word: 'موثوق ' },
  medium: { color: 'var(--gold)', emoji: '🟡', word: 'محايد ' },
  low: { color: 'var(--error)', emoji: '🔴', word: '' },
}

/**
 * How one of a user's scores is shown. A user who is reliable on the whole is shown so as a guest and as an owner too.
 */
export function trustLook(user: AppUser, score: number) {
  if (!hasTrustData(user)) return looks.none
  return trustScore(user) >= 70 ? looks.high : looks[trustLevel(score)]
}

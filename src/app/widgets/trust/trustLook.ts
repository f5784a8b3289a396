import type { AppUser } from '../../../core/people/AppUser.ts'
import { trustLevel, trustScore } from '../../../core/people/trustScore.ts'

const looks = {
  none: { color: 'var(--text-muted)', emoji: '', word: '' },
  high: { color: 'var(--success)', emoji: '🟢', word: 'موثوق ' },
  medium: { color: 'var(--gold)', emoji: '🟡', word: 'محايد ' },
  low: { color: 'var(--error)', emoji: '🔴', word: '' },
}

/**
 * How one of a user's scores is shown. A user who is reliable on the whole is shown so as a guest and as an owner too.
 */
export function trustLook(user: AppUser, score: number | undefined) {
  if (score === undefined) return looks.none
  return trustLevel(trustScore(user) ?? 0) === 'high' ? looks.high : looks[trustLevel(score)]
}

/** Green, gold or red for a score from 0 to 100. */
export const scoreColor = (score: number): string => looks[trustLevel(score)].color

/** A score as the user reads it. */
export const scoreText = (score: number | undefined): string => (score === undefined ? '—' : `${Math.round(score)}%`)

import type { AppUser } from '../../../core/people/AppUser.ts'
import { bookingHistoryScore, ratingQrScore, trustScore } from '../../../core/people/trustScore.ts'
import styles from './TrustBadge.module.css'
import { scoreText, trustLook } from './trustLook.ts'

interface TrustBadgeProps {
  user: AppUser
  /** Shows one side of the user: "client" as a guest, "renter" as an owner. Without it both together count. */
  perspective?: 'client' | 'renter'
  /** Shows only the words, for the end of a crowded line. */
  isCompact?: boolean
}

/** How reliable a user is, as a word and a number beside the name. */
export function TrustBadge({ user, perspective, isCompact = false }: TrustBadgeProps) {
  const scoreOf = perspective === 'renter' ? ratingQrScore : perspective === 'client' ? bookingHistoryScore : trustScore
  const score = scoreOf(user)
  const { color, emoji, word } = trustLook(user, score)
  return (
    <span className={styles.badge} data-compact={isCompact} dir="rtl" style={{ '--level': color }}>
      {emoji && <span aria-hidden>{emoji}</span>}
      {score === undefined ? (
        'لا توجد حجوزات'
      ) : (
        <span>
          {word}
          <bdi>{scoreText(score)}</bdi>
        </span>
      )}
    </span>
  )
}

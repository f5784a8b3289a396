import { useId } from 'react'
import ShieldIcon from '~icons/ic/outline-verified-user'
import ArrowIcon from '~icons/ic/round-keyboard-arrow-down'
import { ReliabilityPanel } from '../../app/widgets/trust/ReliabilityPanel.tsx'
import { scoreText, trustLook } from '../../app/widgets/trust/trustLook.ts'
import type { AppUser } from '../../core/people/AppUser.ts'
import { trustScore } from '../../core/people/trustScore.ts'
import styles from './TrustCard.module.css'

interface TrustCardProps {
  user: AppUser
  isExpanded: boolean
  onToggle: () => void
}

/** The user's own reliability: the score, and in an open card also its parts. */
export function TrustCard({ user, isExpanded, onToggle }: TrustCardProps) {
  const panelId = useId()
  const exact = trustScore(user)
  // The colour is that of the number shown: 69.6 is shown as 70.
  const score = exact === undefined ? undefined : Math.round(exact)
  const look = { '--level': trustLook(user, score).color }

  return (
    <section className={styles.card} data-expanded={isExpanded} style={look}>
      <button
        type="button"
        className={styles.header}
        aria-expanded={isExpanded}
        aria-controls={panelId}
        onClick={onToggle}
      >
        <span className={styles.shield}>
          <ShieldIcon width={26} height={26} />
        </span>
        <span className={styles.words}>
          <strong>نظام الموثوقية</strong>
          <span>
            المستوى: <bdi>{scoreText(score)}</bdi>
          </span>
        </span>
        {score !== undefined && (
          <span className={styles.score} aria-hidden>
            {score}
          </span>
        )}
        <ArrowIcon className={styles.arrow} width={24} height={24} />
      </button>
      <div id={panelId} className={styles.body} inert={!isExpanded}>
        <div>
          <ReliabilityPanel user={user} />
        </div>
      </div>
    </section>
  )
}

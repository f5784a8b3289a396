import ShieldIcon from '~icons/ic/round-shield'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { House } from '../../../core/houses/House.ts'
import styles from './TrustSection.module.css'

/** How complete the listing is. */
export function TrustSection({ house: { listingTrustScore: score } }: { house: House }) {
  if (score <= 0) return null
  const color = score < 40 ? 'var(--error)' : score < 70 ? 'var(--warning)' : 'var(--success)'
  return (
    <SectionCard title="الثقة" icon={ShieldIcon} color={color}>
      <div className={styles.row} style={{ '--share': `${Math.min(score, 100)}%` }}>
        <bdi className={styles.score}>{score}%</bdi>
        <div className={styles.track} />
      </div>
    </SectionCard>
  )
}

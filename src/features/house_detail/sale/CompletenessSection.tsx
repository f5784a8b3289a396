import ListIcon from '~icons/ic/round-checklist-rtl'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { House } from '../../../core/houses/House.ts'
import styles from './CompletenessSection.module.css'

/** How much the owner has told about the property. It says nothing about whether that is true. */
export function CompletenessSection({ house: { listingTrustScore: score } }: { house: House }) {
  if (score <= 0) return null
  const color = score < 40 ? 'var(--error)' : score < 70 ? 'var(--warning)' : 'var(--success)'
  return (
    <SectionCard title="اكتمال المعلومات" icon={ListIcon} color={color}>
      <div className={styles.row} style={{ '--share': `${Math.min(score, 100)}%` }}>
        <bdi className={styles.score}>{score}%</bdi>
        <div className={styles.track} />
      </div>
    </SectionCard>
  )
}

import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import FreeIcon from '~icons/ic/outline-home'
import FreeModeIcon from '~icons/ic/round-all-inclusive'
import PaidIcon from '~icons/ic/round-home'
import type { Icon } from '../../../app/Icon.ts'
import { knownOwnListingsCell } from '../../../core/houses/OwnListingsController.ts'
import { enabledOwnerListingsCell } from '../../../core/houses/ownerListingsCell.ts'
import { isPaidPlan } from '../../../core/plans/Plan.ts'
import { planStateCell } from '../../../core/plans/PlanController.ts'
import { freeHouseLimit, freeQuotaText, paidQuotaText } from '../../../core/plans/quotas.ts'
import styles from './QuotaCard.module.css'

/** How many of the plan's places are taken. */
export function QuotaCard() {
  const plan = useAtomValue(planStateCell)
  const listings = useAtomValue(enabledOwnerListingsCell)
  const isKnown = !!useAtomValue(knownOwnListingsCell).value
  const { currentPlan, freeMode } = plan

  if (freeMode) {
    return (
      <p className={styles.banner}>
        <FreeModeIcon width={20} height={20} />
        الوضع المجاني — قوائم غير محدودة
      </p>
    )
  }
  const paid = listings.filter((house) => isPaidPlan(house.ownerPlanName)).length
  const free = listings.length - paid
  if (!currentPlan || currentPlan.isFree) {
    const text = `مجاني: ${isKnown ? freeQuotaText(plan, free) : '—'}`
    return (
      <Quota
        text={text}
        taken={isKnown ? free : 0}
        places={freeHouseLimit(plan)}
        icon={FreeIcon}
        color="var(--secondary)"
      />
    )
  }
  const text = (
    <span>
      بيوت <bdi>{currentPlan.name}</bdi>: {isKnown ? paidQuotaText(plan, paid) : '—'}
    </span>
  )
  return (
    <Quota
      text={text}
      taken={isKnown ? paid : 0}
      places={Math.max(1, currentPlan.houses)}
      icon={PaidIcon}
      color="var(--primary)"
    />
  )
}

interface QuotaProps {
  text: ReactNode
  taken: number
  places: number
  icon: Icon
  color: string
}

function Quota({ text, taken, places, icon: Icon, color }: QuotaProps) {
  const fill = places < 1 ? 0 : Math.min(1, taken / places)
  return (
    <div className={styles.card} style={{ '--accent': color }}>
      <span className={styles.text}>
        <Icon width={20} height={20} />
        {text}
      </span>
      <span className={styles.track}>
        <span className={styles.fill} data-full={fill > 0.8} style={{ width: `${fill * 100}%` }} />
      </span>
    </div>
  )
}

import { memo } from 'react'
import BoltIcon from '~icons/ic/round-bolt'
import HomeIcon from '~icons/ic/round-home'
import PlaceIcon from '~icons/ic/round-place'
import StarIcon from '~icons/ic/round-star'
import look from '../../../app/theme/look.module.css'
import { UserText } from '../../../app/widgets/UserText.tsx'
import type { DayStatus } from '../../../core/houses/filterHouses.ts'
import type { House } from '../../../core/houses/House.ts'
import { formatPrice } from '../../../core/houses/prices.ts'
import { counted } from '../../../core/tools/counted.ts'
import styles from './BrowseHouseCard.module.css'

interface BrowseHouseCardProps {
  house: House
  status: DayStatus
  onTap: (house: House) => void
}

const states = {
  booked: { label: 'محجوز اليوم', color: 'var(--error)' },
  available: { label: 'متاح', color: 'var(--success)' },
}

/** One house of the search on the map. */
export const BrowseHouseCard = memo(function BrowseHouseCard({ house, status, onTap }: BrowseHouseCardProps) {
  const isSale = house.listingType !== 'rent'
  const [Icon, color] = house.isVIP
    ? [StarIcon, 'var(--gold)']
    : house.featured
      ? [BoltIcon, 'var(--success)']
      : [HomeIcon, 'var(--primary)']
  const state = isSale
    ? house.listingType === 'land'
      ? { label: 'أرض', color: 'var(--warning)' }
      : { label: 'للبيع', color: 'var(--violet)' }
    : status && states[status]
  const size = isSale && house.areaSqm && house.areaSqm >= 1 ? `${house.areaSqm} م²` : counted(house.rooms, 'غرفة')

  return (
    <button type="button" className={styles.card} style={{ '--accent': color }} onClick={() => onTap(house)}>
      <span className={styles.kind}>
        <Icon width={22} height={22} />
      </span>
      <span className={styles.names}>
        <UserText className={styles.title} text={house.title} />
        <span className={styles.place}>
          <PlaceIcon width={12} height={12} />
          {house.wilaya}
        </span>
      </span>
      <span className={styles.facts}>
        <span className={`${look.inked} ${styles.price}`} style={{ '--accent': 'var(--gold)' }}>
          {formatPrice(house.price, house.country, { isSale })}
        </span>
        <span className={styles.size}>{size}</span>
        {state && (
          <span className={`${look.inked} ${styles.state}`} style={{ '--accent': state.color }}>
            {state.label}
          </span>
        )}
      </span>
    </button>
  )
})

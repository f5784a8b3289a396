import BathsIcon from '~icons/ic/round-bathtub'
import RoomsIcon from '~icons/ic/round-hotel'
import PlaceIcon from '~icons/ic/round-location-on'
import PriceIcon from '~icons/ic/round-payments'
import StarIcon from '~icons/ic/round-star'
import ViewsIcon from '~icons/ic/round-visibility'
import type { House } from '../../../core/houses/House.ts'
import { compactPrice, currencySymbolFor } from '../../../core/houses/prices.ts'
import { UserText } from '../UserText.tsx'
import styles from './PublicListingRow.module.css'

interface PublicListingRowProps {
  house: House
  /** The status of the listing today; `undefined` while it is not known. */
  status: string | undefined
  /** Its place in the list, counted from 0. */
  position: number
  onTap: () => void
}

const statuses: Readonly<Record<string, { label: string; color: string }>> = {
  available: { label: 'متاح', color: 'var(--success)' },
  booked: { label: 'محجوز اليوم', color: 'var(--warning)' },
  sold: { label: 'تم البيع', color: 'var(--error)' },
}
const suspended = { label: 'معلق', color: 'var(--error)' }

/** One listing on the public page of its owner. */
export function PublicListingRow({ house, status, position, onTap }: PublicListingRowProps) {
  const { title, wilaya, featured, rooms, baths, views, price, country } = house
  const state = status === undefined ? undefined : (statuses[status] ?? suspended)
  const figures = [
    // A plot has neither of these two.
    ...(rooms > 0 ? [{ icon: RoomsIcon, value: rooms, caption: 'الغرف', color: 'var(--primary)' }] : []),
    ...(baths > 0 ? [{ icon: BathsIcon, value: baths, caption: 'الحمامات', color: 'var(--secondary)' }] : []),
    { icon: ViewsIcon, value: views, caption: 'مشاهدات', color: 'var(--gold)' },
    { icon: PriceIcon, value: compactPrice(price), caption: currencySymbolFor(country), color: 'var(--success)' },
  ]

  return (
    <button type="button" className={styles.row} data-featured={featured} onClick={onTap}>
      <span className={styles.head}>
        <span className={styles.position}>#{position + 1}</span>
        <span className={styles.texts}>
          <span className={styles.titleLine}>
            <UserText className={styles.title} text={title} />
            {featured && <StarIcon width={16} height={16} className={styles.star} />}
          </span>
          <span className={styles.placeLine}>
            <span className={styles.wilaya}>
              <PlaceIcon width={13} height={13} />
              {wilaya}
            </span>
            {state && (
              <span className={styles.status} style={{ '--accent': state.color }}>
                {state.label}
              </span>
            )}
          </span>
        </span>
      </span>
      <span className={styles.figures}>
        {figures.map(({ icon: Icon, value, caption, color: tint }) => (
          <span key={caption} className={styles.figure} style={{ '--accent': tint }}>
            <Icon width={16} height={16} />
            <span className={styles.value}>{value}</span>
            <span className={styles.caption}>{caption}</span>
          </span>
        ))}
      </span>
    </button>
  )
}

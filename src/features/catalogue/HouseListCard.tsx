import { useAtomValue } from 'jotai'
import { memo } from 'react'
import ListIcon from '~icons/ic/round-checklist-rtl'
import TrophyIcon from '~icons/ic/round-emoji-events'
import HeartIcon from '~icons/ic/round-favorite'
import HeartOutlineIcon from '~icons/ic/round-favorite-border'
import PlaceIcon from '~icons/ic/round-place'
import StarIcon from '~icons/ic/round-star'
import ViewsIcon from '~icons/ic/round-visibility'
import { lightHaptic } from '../../app/haptics.ts'
import { openPage } from '../../app/navigation/openPages.ts'
import vip from '../../app/theme/vip.module.css'
import { HousePicture } from '../../app/widgets/pictures/HousePicture.tsx'
import { UserText } from '../../app/widgets/UserText.tsx'
import type { DayStatus } from '../../core/houses/filterHouses.ts'
import type { House } from '../../core/houses/House.ts'
import { formatPrice } from '../../core/houses/prices.ts'
import { savedHouseIdsCell, savedHousesControllerCell } from '../../core/houses/SavedHousesController.ts'
import { currentUserIdCell } from '../../core/people/AuthController.ts'
import { factsOf } from './factsOf.ts'
import styles from './HouseListCard.module.css'
import { houseStatusColor, houseStatusLabel } from './houseStatus.ts'

interface HouseListCardProps {
  house: House
  status: DayStatus
}

/** One listing of the houses tab, with its photo, price and most important facts. */
export const HouseListCard = memo(function HouseListCard({ house, status }: HouseListCardProps) {
  const isSale = house.listingType !== 'rent'
  const accent = houseStatusColor(house, status)
  const label = houseStatusLabel(house, status)

  return (
    <article className={styles.card} data-vip={house.isVIP} style={{ '--accent': accent }}>
      <button
        type="button"
        className={styles.open}
        aria-label={house.title}
        onClick={() => void openPage('houseDetail', { houseId: house.id })}
      />
      <div className={styles.photo}>
        <HousePicture address={house.coverImageUrl} />
        {label && <span className={styles.status}>{label}</span>}
        <SaveButton house={house} />
        {house.isVIP && (
          <span className={styles.vip}>
            <TrophyIcon width={12} height={12} />
            VIP
          </span>
        )}
        {house.ratingCount > 0 && (
          <span className={styles.rating}>
            <StarIcon width={14} height={14} aria-label="التقييم" />
            {Number.isInteger(house.rating) ? house.rating : house.rating.toFixed(1)}
          </span>
        )}
      </div>

      <div className={styles.body}>
        <div className={styles.titleRow}>
          <UserText as="h2" className={styles.title} lines={2} text={house.title}>
            <span className={house.isVIP ? vip.shine : undefined}>{house.title}</span>
          </UserText>
          <span className={styles.price} data-sale={isSale}>
            {formatPrice(house.price, house.country, { isSale })}
          </span>
        </div>
        <div className={styles.place}>
          {house.wilaya && (
            <span className={styles.wilaya}>
              <PlaceIcon width={14} height={14} />
              <span>{house.wilaya}</span>
            </span>
          )}
          {house.views > 0 && (
            <span className={styles.views}>
              <ViewsIcon width={13} height={13} aria-label="المشاهدات" />
              {house.views}
            </span>
          )}
        </div>
        <ul className={styles.facts}>
          {factsOf(house).map(({ icon: Icon, color, text }) => (
            <li key={text} className={styles.fact} style={{ '--fact': color }}>
              <Icon width={12} height={12} />
              {text}
            </li>
          ))}
        </ul>
        {isSale && house.listingTrustScore > 0 && <CompletenessBar score={house.listingTrustScore} />}
      </div>
    </article>
  )
})

function SaveButton({ house: { id, title } }: { house: House }) {
  const saved = useAtomValue(savedHousesControllerCell)
  const userId = useAtomValue(currentUserIdCell)
  const isSaved = useAtomValue(savedHouseIdsCell).has(id)
  const Icon = isSaved ? HeartIcon : HeartOutlineIcon

  function toggleSaved(): void {
    lightHaptic()
    void saved.toggleSavedHouse(id, userId || undefined)
  }

  return (
    <button
      type="button"
      className={styles.save}
      aria-label={`المحفوظات: ${title}`}
      aria-pressed={isSaved}
      onClick={toggleSaved}
    >
      <Icon width={20} height={20} />
    </button>
  )
}

/** How much the owner has told about the property. It says nothing about whether that is true. */
function CompletenessBar({ score }: { score: number }) {
  const color = score < 40 ? 'var(--error)' : score < 70 ? 'var(--warning)' : 'var(--success)'
  return (
    <div className={styles.completeness} style={{ '--level': color }}>
      <ListIcon width={12} height={12} />
      <span className={styles.completenessLabel}>اكتمال المعلومات</span>
      <span className={styles.score}>{score}%</span>
      <div className={styles.completenessBar}>
        <div style={{ width: `${Math.min(score, 100)}%` }} />
      </div>
    </div>
  )
}

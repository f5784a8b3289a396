import PlaceIcon from '~icons/ic/round-location-on'
import ViewsIcon from '~icons/ic/round-visibility'
import vip from '../../app/theme/vip.module.css'
import { UserText } from '../../app/widgets/UserText.tsx'
import { countryProfileFor } from '../../core/houses/countryProfiles.ts'
import type { House } from '../../core/houses/House.ts'
import { DetailPriceBadge } from './DetailPriceBadge.tsx'
import styles from './HouseHeadline.module.css'
import { PropertyKindLine } from './PropertyKindLine.tsx'
import { TransactionBadge } from './TransactionBadge.tsx'

/** The title, the place and the price of a listing. */
export function HouseHeadline({ house }: { house: House }) {
  return (
    <div>
      {house.isVIP && <span className={styles.vipBar} />}
      <TransactionBadge house={house} />
      <PropertyKindLine house={house} />
      <div className={styles.titleRow}>
        <UserText as="h1" className={styles.title} lines={2} text={house.title}>
          <span className={house.isVIP ? vip.shine : undefined}>{house.title}</span>
        </UserText>
        <DetailPriceBadge house={house} />
      </div>
      <p className={styles.place}>
        <PlaceIcon className={styles.pin} width={16} height={16} />
        <span className={styles.wilaya}>
          {[house.wilaya, countryProfileFor(house.country).nameEn].filter(Boolean).join(', ')}
        </span>
        <ViewsIcon width={16} height={16} aria-label="المشاهدات" />
        <span>{house.views}</span>
      </p>
    </div>
  )
}

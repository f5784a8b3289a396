import NightIcon from '~icons/ic/round-nightlight'
import { counted } from '../../../core/tools/counted.ts'
import styles from './PriceBreakdown.module.css'

interface PriceBreakdownProps {
  nights: number
  total: number
  pricePerNight: number
  /** As `currencySymbolFor` gives it. */
  currency: string
}

/** Shows what a stay costs, and how that comes about. It calculates nothing itself. */
export const PriceBreakdown = ({ nights, total, pricePerNight, currency }: PriceBreakdownProps) => (
  <div className={styles.price}>
    <NightIcon width={20} height={20} />
    <div>
      <p>
        {counted(nights, 'ليلة')} × <bdi>{pricePerNight}</bdi> {currency}
      </p>
      <p className={styles.total}>
        <bdi>{total}</bdi> {currency}
      </p>
    </div>
  </div>
)

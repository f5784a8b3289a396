import SaleIcon from '~icons/ic/round-sell'
import styles from './SoldBanner.module.css'

export const SoldBanner = () => (
  <p className={styles.banner}>
    <SaleIcon width={18} height={18} />
    تم البيع
  </p>
)

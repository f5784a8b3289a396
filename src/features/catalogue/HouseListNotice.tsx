import OfflineIcon from '~icons/ic/round-cloud-off'
import NoHousesIcon from '~icons/ic/round-domain-disabled'
import styles from './HouseListNotice.module.css'

/** Nothing matches, or nothing is there. */
export function NoHouses({ onClearFilters }: { onClearFilters?: () => void }) {
  return (
    <div className={styles.notice}>
      <span className={styles.icon}>
        <NoHousesIcon width={32} height={32} />
      </span>
      <p>لا توجد قوائم</p>
      <p className={styles.hint}>اسحب للتحديث</p>
      {onClearFilters && (
        <button type="button" className={styles.action} onClick={onClearFilters}>
          مسح الفلاتر
        </button>
      )}
    </div>
  )
}

/** The backend has not answered, and the device knows no houses. */
export function HousesUnreachable({ onRetry }: { onRetry: () => void }) {
  return (
    <div className={styles.notice}>
      <span className={styles.icon}>
        <OfflineIcon width={32} height={32} />
      </span>
      <p>تعذّر تحميل المنازل — تحقق من اتصالك بالإنترنت</p>
      <p className={styles.hint}>اسحب للتحديث</p>
      <button type="button" className={styles.action} onClick={onRetry}>
        إعادة المحاولة
      </button>
    </div>
  )
}

import MapIcon from '~icons/ic/outline-map'
import DownloadIcon from '~icons/ic/round-download'
import { openPage } from '../../app/navigation/openPages.ts'
import look from '../../app/theme/look.module.css'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import styles from './StatusCard.module.css'

interface StatusCardProps {
  message: string
  /** It is known that there is no map to draw. */
  isChecked: boolean
}

/** Stands in the map's place, and leads to one. */
export const StatusCard = ({ message, isChecked }: StatusCardProps) => (
  <section className={`${look.card} ${styles.card}`}>
    {isChecked ? <MapIcon width={40} height={40} /> : <ProgressRing size={30} />}
    <h2 className={styles.message}>{message}</h2>
    {isChecked && (
      <>
        <p className={styles.hint}>حمّل منطقة واحدة على الأقل لبدء استكشاف المنازل على الخريطة</p>
        <button type="button" className={look.filledButton} onClick={() => void openPage('regionMaps')}>
          <DownloadIcon width={20} height={20} />
          تحميل الخرائط
        </button>
      </>
    )}
  </section>
)

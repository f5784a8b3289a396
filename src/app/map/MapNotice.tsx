import MapIcon from '~icons/ic/outline-map'
import DownloadIcon from '~icons/ic/round-download'
import { openPage } from '../navigation/openPages.ts'
import styles from './MapNotice.module.css'

/** Shown in place of a map. */
export const MapNotice = ({ text }: { text: string }) => (
  <span className={styles.notice}>
    <MapIcon width={28} height={28} />
    {text}
  </span>
)

/** Shown when no map on this phone has the place. A tap leads to the maps for download. */
export const NoMapNotice = () => (
  <button
    type="button"
    className={styles.way}
    onClick={(event) => {
      event.stopPropagation()
      void openPage('regionMaps')
    }}
  >
    <MapIcon width={28} height={28} />
    <span className={styles.call}>
      <DownloadIcon width={20} height={20} />
      لا توجد خرائط — حمّل منطقة أولاً
    </span>
  </button>
)

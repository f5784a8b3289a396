import MapIcon from '~icons/ic/outline-map'
import DownloadIcon from '~icons/ic/round-download'
import { openPage } from '../navigation/openPages.ts'
import styles from './MapNotice.module.css'

/** Stands in the place of a map. */
export const MapNotice = ({ text }: { text: string }) => (
  <span className={styles.notice}>
    <MapIcon width={28} height={28} />
    {text}
  </span>
)

/** Nothing on this phone shows the place: a tap leads to the maps. */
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

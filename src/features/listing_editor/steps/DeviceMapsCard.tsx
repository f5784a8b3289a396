import { useAtomValue } from 'jotai'
import DownloadIcon from '~icons/ic/round-download'
import FolderIcon from '~icons/ic/round-folder-open'
import MapIcon from '~icons/ic/round-map'
import WarningIcon from '~icons/ic/round-warning'
import { openPage } from '../../../app/navigation/openPages.ts'
import { deviceStore } from '../../../core/device/deviceStore.ts'
import { regionFilesCell } from '../../../core/maps/regionFilesCell.ts'
import styles from './DeviceMapsCard.module.css'

const openMaps = () => void openPage('regionMaps')

/** Which maps are on the phone: a place can only be chosen on one of them. */
export function DeviceMapsCard() {
  const maps = useAtomValue(regionFilesCell, { store: deviceStore })
  if (!maps) return null
  if (maps.length === 0) {
    return (
      <section className={styles.card} style={{ '--accent': 'var(--error)' }}>
        <h3 className={styles.title}>
          <WarningIcon width={20} height={20} />
          <span>لا توجد خرائط محملة</span>
        </h3>
        <p className={styles.text}>يجب تحميل خريطة منطقة واحدة على الأقل لاستخدام منتقي الخريطة. حمّل خريطة الآن.</p>
        <Way label="تحميل الخريطة" icon={DownloadIcon} color="var(--primary)" />
      </section>
    )
  }
  return (
    <section className={styles.card} style={{ '--accent': 'var(--success)' }}>
      <h3 className={styles.title}>
        <MapIcon width={20} height={20} />
        <span>خرائط محملة</span>
        <bdi className={styles.count} dir="ltr">
          {maps.length > 3 ? maps.length : `${maps.length}/3`}
        </bdi>
      </h3>
      <div className={styles.ways}>
        <Way label="تحميل خرائط" icon={DownloadIcon} color="var(--primary)" />
        <Way label="إدارة وحذف" icon={FolderIcon} color="var(--warning)" />
      </div>
    </section>
  )
}

const Way = ({ label, icon: Icon, color }: { label: string; icon: typeof MapIcon; color: string }) => (
  <button type="button" className={styles.way} style={{ '--accent': color }} onClick={openMaps}>
    <Icon width={18} height={18} />
    {label}
  </button>
)

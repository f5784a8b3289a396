import { useAtomValue } from 'jotai'
import CancelIcon from '~icons/ic/round-close'
import PauseIcon from '~icons/ic/round-pause'
import ResumeIcon from '~icons/ic/round-play-arrow'
import look from '../../app/theme/look.module.css'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { downloadStateCell, isUnderWay } from '../../core/maps/downloadStateCell.ts'
import { wholeCountry } from '../../core/maps/MapRegion.ts'
import { downloadMgr } from '../../core/maps/mapDownloads.ts'
import { formatByteSize } from '../../core/tools/formatByteSize.ts'
import styles from './DownloadCard.module.css'

/** The running download: its progress, and the buttons that pause or cancel it. */
export function DownloadCard() {
  const download = useAtomValue(downloadStateCell, { store: deviceStore })
  if (!download || !isUnderWay(download)) return null
  const { regionId, displayName, progress, size, status } = download
  const isPaused = status === 'paused'
  const percentage = `${Math.round(progress * 100)}%`
  return (
    <section
      className={`${look.card} ${styles.card}`}
      style={{ '--accent': isPaused ? 'var(--warning)' : 'var(--primary)', '--done': progress }}
    >
      {isPaused ? <PauseIcon width={26} height={26} /> : <ProgressRing size={26} />}
      <div className={styles.texts}>
        <h2 className={styles.name}>{displayName || '...'}</h2>
        <p className={look.inked}>{isPaused ? `متوقف — ${percentage}` : `جارِ التحميل... ${percentage}`}</p>
        <p className={styles.size}>
          {regionId === wholeCountry.id ? 'حجم هذا الجزء' : 'الحجم'}:{' '}
          <bdi>{size === undefined ? '...' : formatByteSize(size)}</bdi>
        </p>
      </div>
      {isPaused ? (
        <Control
          key="resume"
          icon={ResumeIcon}
          label="استئناف"
          color="var(--success)"
          onTap={() => downloadMgr.resumeDownload()}
        />
      ) : (
        <Control
          key="pause"
          icon={PauseIcon}
          label="إيقاف مؤقت"
          color="var(--warning)"
          onTap={() => downloadMgr.pauseDownload()}
        />
      )}
      <Control icon={CancelIcon} label="إلغاء" color="var(--error)" onTap={() => downloadMgr.cancelDownload()} />
      <div className={styles.bar} />
    </section>
  )
}

interface ControlProps {
  icon: typeof PauseIcon
  label: string
  color: string
  onTap: () => Promise<void>
}

const Control = ({ icon: Icon, label, color, onTap }: ControlProps) => (
  <button
    type="button"
    className={`${look.inked} ${styles.control}`}
    style={{ '--accent': color }}
    aria-label={label}
    onClick={() => void onTap()}
  >
    <Icon width={22} height={22} />
  </button>
)

import type { ReactNode } from 'react'
import DeleteIcon from '~icons/ic/outline-delete'
import MapIcon from '~icons/ic/outline-map'
import SweepIcon from '~icons/ic/round-delete-sweep'
import EditIcon from '~icons/ic/round-edit'
import PartIcon from '~icons/ic/round-extension'
import LinkIcon from '~icons/ic/round-link'
import CityIcon from '~icons/ic/round-location-city'
import type { Icon } from '../../../app/Icon.ts'
import { SendIcon } from '../../../app/SendIcon.tsx'
import look from '../../../app/theme/look.module.css'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { MapTileEntry } from '../../../core/maps/MapTileEntry.ts'
import { flagOf } from '../countryFlags.ts'
import { type CountryMaps, groupByCountry } from '../groupByCountry.ts'
import styles from './SavedMaps.module.css'

/** The actions of an admin on the maps of the list. */
export interface MapActions {
  edit(entry: MapTileEntry): void
  resend(entry: MapTileEntry): void
  toggle(entry: MapTileEntry): void
  deleteOne(entry: MapTileEntry): void
  deleteCountry(country: string, entries: readonly MapTileEntry[]): void
}

interface SavedMapsProps {
  entries: readonly MapTileEntry[]
  editingId: string | null
  resendingId: string | null
  actions: MapActions
}

/** The list of maps by country, including those that are switched off. */
export function SavedMaps({ entries, ...props }: SavedMapsProps) {
  if (!entries.length) {
    return (
      <p className={`${look.card} ${styles.empty}`}>
        <MapIcon width={36} height={36} />
        <strong>لم يتم رفع خرائط بعد</strong>
        أضف خريطة جديدة باستخدام النموذج أعلاه
      </p>
    )
  }
  return groupByCountry(entries).map((maps) => <CountryCard key={maps.country} maps={maps} {...props} />)
}

interface CountryCardProps extends Omit<SavedMapsProps, 'entries'> {
  maps: CountryMaps
}

function CountryCard({ maps: { country, wilayas, parts }, ...props }: CountryCardProps) {
  const all = [...wilayas, ...parts]
  return (
    <section className={`${look.card} ${styles.country}`}>
      <header className={styles.head}>
        <h2>
          {flagOf(country)} <bdi>{country}</bdi>
        </h2>
        <span className={`${look.inked} ${styles.count}`}>{all.length}</span>
        <button
          type="button"
          className={styles.sweep}
          aria-label={`حذف جميع خرائط ${country}`}
          onClick={() => props.actions.deleteCountry(country, all)}
        >
          <SweepIcon width={22} height={22} />
        </button>
      </header>
      <Kind title="ولايات" icon={CityIcon} color="var(--secondary)" entries={wilayas} {...props} />
      <Kind title="أجزاء" icon={PartIcon} color="var(--gold)" entries={parts} {...props} />
    </section>
  )
}

function Kind({
  title,
  icon: Icon,
  color,
  entries,
  ...props
}: SavedMapsProps & { title: string; icon: Icon; color: string }) {
  if (!entries.length) return null
  return (
    <div className={styles.group} style={{ '--accent': color }}>
      <h3 className={`${look.inked} ${styles.kind}`}>
        <Icon width={16} height={16} />
        {title}
        <span className={styles.count}>{entries.length}</span>
      </h3>
      {entries.map((entry) => (
        <EntryRow key={entry.id} entry={entry} {...props} />
      ))}
    </div>
  )
}

function EntryRow({
  entry,
  editingId,
  resendingId,
  actions,
}: Omit<SavedMapsProps, 'entries'> & { entry: MapTileEntry }) {
  const isEditing = entry.id === editingId
  const isSending = entry.id === resendingId
  return (
    <article className={styles.row} data-active={entry.active} data-editing={isEditing}>
      <div className={styles.line}>
        <h4 className={styles.name}>{entry.wilaya}</h4>
        <span className={`${look.inked} ${styles.tag}`}>{MapTileEntry.isPart(entry) ? 'جزء' : 'ولاية'}</span>
        {isEditing && (
          <span className={`${look.inked} ${styles.tag}`} style={{ '--accent': 'var(--gold)' }}>
            تعديل
          </span>
        )}
        <button
          type="button"
          className={`${look.inked} ${styles.state}`}
          style={{ '--accent': entry.active ? 'var(--success)' : 'var(--text-secondary)' }}
          aria-pressed={entry.active}
          onClick={() => actions.toggle(entry)}
        >
          <span className={look.spoken}>نشط</span>
          <span aria-hidden>{entry.active ? 'نشط' : 'معطل'}</span>
        </button>
      </div>
      {entry.link && (
        <p className={styles.link}>
          <LinkIcon width={14} height={14} />
          <bdi>{entry.link}</bdi>
        </p>
      )}
      <div className={styles.actions}>
        <RowButton color="var(--primary)" isWaiting={isSending} onTap={() => actions.resend(entry)}>
          <SendIcon width={16} height={16} />
          إرسال
        </RowButton>
        <RowButton color="var(--gold)" onTap={() => actions.edit(entry)}>
          <EditIcon width={16} height={16} />
          تعديل
        </RowButton>
        <RowButton color="var(--error)" onTap={() => actions.deleteOne(entry)}>
          <DeleteIcon width={16} height={16} />
          حذف
        </RowButton>
      </div>
    </article>
  )
}

interface RowButtonProps {
  color: string
  isWaiting?: boolean
  onTap: () => void
  children: ReactNode
}

const RowButton = ({ color, isWaiting = false, onTap, children }: RowButtonProps) => (
  <button
    type="button"
    className={`${look.inked} ${styles.action}`}
    style={{ '--accent': color }}
    disabled={isWaiting}
    onClick={onTap}
  >
    {isWaiting ? <ProgressRing size={16} /> : children}
  </button>
)

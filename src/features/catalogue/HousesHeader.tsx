import HeartIcon from '~icons/ic/round-favorite'
import HeartOutlineIcon from '~icons/ic/round-favorite-border'
import FilterIcon from '~icons/ic/round-filter-list'
import HomeIcon from '~icons/ic/round-home'
import KeyIcon from '~icons/ic/round-vpn-key'
import { lightHaptic, mediumHaptic, selectionHaptic } from '../../app/haptics.ts'
import { SearchField } from '../../app/widgets/fields/SearchField.tsx'
import { ListFilters, type ListingMode, type SaleKind } from '../../core/houses/ListFilters.ts'
import styles from './HousesHeader.module.css'

interface HousesHeaderProps {
  filters: ListFilters
  onChange: (changed: Partial<ListFilters>) => void
  onModeChange: (mode: ListingMode) => void
  onOpenFilters: () => void
}

const modes = [
  { mode: 'rent', label: 'إيجار', color: 'var(--success)', icon: KeyIcon },
  { mode: 'buy', label: 'شراء', color: 'var(--secondary)', icon: HomeIcon },
] as const

const saleKinds: { kind: SaleKind; label: string; color: string }[] = [
  { kind: 'all', label: 'الكل', color: 'var(--secondary)' },
  { kind: 'houses', label: 'منازل', color: 'var(--secondary)' },
  { kind: 'lands', label: 'أراضٍ', color: 'var(--success)' },
]

/** Rent or buy, the search, and the way to all other filters. */
export function HousesHeader({ filters, onChange, onModeChange, onOpenFilters }: HousesHeaderProps) {
  const { listingMode, saleKind, savedOnly, searchQuery } = filters
  const HeartOrOutline = savedOnly ? HeartIcon : HeartOutlineIcon

  return (
    <header className={styles.header}>
      <h1 className={styles.title}>المنازل</h1>
      <div className={styles.modes} data-mode={listingMode}>
        {modes.map(({ mode, label, color, icon: Icon }) => (
          <button
            key={mode}
            type="button"
            className={styles.mode}
            aria-pressed={mode === listingMode}
            style={{ '--accent': color }}
            onClick={() => {
              if (mode === listingMode) return
              selectionHaptic()
              onModeChange(mode)
            }}
          >
            <Icon width={16} height={16} />
            {label}
          </button>
        ))}
      </div>

      {listingMode === 'buy' && (
        <div className={styles.kinds}>
          {saleKinds.map(({ kind, label, color }) => (
            <button
              key={kind}
              type="button"
              className={styles.kind}
              aria-pressed={kind === saleKind}
              style={{ '--accent': color }}
              onClick={() => onChange({ saleKind: kind })}
            >
              {label}
            </button>
          ))}
        </div>
      )}

      <div className={styles.search}>
        <button
          type="button"
          className={styles.square}
          data-on={ListFilters.areActive(filters)}
          aria-label="تصفية متقدمة"
          style={{ '--accent': 'var(--primary)' }}
          onClick={() => {
            mediumHaptic()
            onOpenFilters()
          }}
        >
          <FilterIcon width={22} height={22} />
        </button>
        <SearchField
          hint="ابحث عن عقار..."
          value={searchQuery}
          onChange={(query) => onChange({ searchQuery: query })}
        />
        <button
          type="button"
          className={styles.square}
          data-on={savedOnly}
          aria-label="المحفوظات"
          aria-pressed={savedOnly}
          style={{ '--accent': 'var(--error)' }}
          onClick={() => {
            lightHaptic()
            onChange({ savedOnly: !savedOnly })
          }}
        >
          <HeartOrOutline width={22} height={22} />
        </button>
      </div>
    </header>
  )
}

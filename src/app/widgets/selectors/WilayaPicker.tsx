import type { ReactNode } from 'react'
import ArrowIcon from '~icons/ic/round-keyboard-arrow-down'
import PlaceIcon from '~icons/ic/round-location-on'
import { countryProfiles } from '../../../core/houses/countryProfiles.ts'
import box from './SelectorField.module.css'
import styles from './WilayaPicker.module.css'
import { chooseWilaya } from './WilayaPickerSheet.tsx'

interface WilayaPickerProps {
  value: string
  onChange: (wilaya: string) => void
  country: string
  accentColor: string
  /** Offers "الكل" as well. */
  includeAll?: boolean
  /** Shown for a country whose regions the app doesn't know. */
  fallback?: ReactNode
}

/** Shows the region of a listing or of a search, and opens the list of the country's regions. */
export function WilayaPicker({
  value,
  onChange,
  country,
  accentColor,
  includeAll = false,
  fallback,
}: WilayaPickerProps) {
  const regions = countryProfiles.get(country)?.regions ?? []
  if (regions.length === 0) return fallback

  async function choose(): Promise<void> {
    const options = includeAll ? ['الكل', ...regions] : regions
    const chosen = await chooseWilaya({ options, current: value, includeAll, accentColor })
    if (chosen !== undefined) onChange(chosen)
  }

  return (
    <div className={styles.picker} style={{ '--accent': accentColor }}>
      <span className={styles.label}>الولاية</span>
      <button
        type="button"
        className={box.field}
        data-chosen={value !== ''}
        aria-label={`الولاية: ${value || 'اختر الولاية'}`}
        onClick={() => void choose()}
      >
        <PlaceIcon width={18} height={18} className={box.icon} />
        <span className={`${box.value} ${styles.value}`}>{value || 'اختر الولاية'}</span>
        <ArrowIcon width={20} height={20} className={box.arrow} />
      </button>
    </div>
  )
}

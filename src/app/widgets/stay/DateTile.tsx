import look from '../../theme/look.module.css'
import styles from './DateTile.module.css'

interface DateTileProps {
  label: string
  value: string
  isFilled: boolean
  /** True if the next tap on the calendar sets this end. */
  isAwaiting: boolean
}

/** The first or the last day of a stay, chosen or not. */
export const DateTile = ({ label, value, isFilled, isAwaiting }: DateTileProps) => (
  <div className={styles.tile} data-state={isFilled ? 'filled' : isAwaiting ? 'awaiting' : 'empty'}>
    <span className={styles.label}>{label}</span>
    <bdi className={isFilled ? look.inked : undefined}>{value}</bdi>
  </div>
)

import look from '../../theme/look.module.css'
import styles from './DateTile.module.css'

interface DateTileProps {
  label: string
  value: string
  isFilled: boolean
  /** The next tap on the calendar sets it. */
  isAwaiting: boolean
}

/** One end of a stay, chosen or still to be. */
export const DateTile = ({ label, value, isFilled, isAwaiting }: DateTileProps) => (
  <div className={styles.tile} data-state={isFilled ? 'filled' : isAwaiting ? 'awaiting' : 'empty'}>
    <span className={styles.label}>{label}</span>
    <bdi className={isFilled ? look.inked : undefined}>{value}</bdi>
  </div>
)

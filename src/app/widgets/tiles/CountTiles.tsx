import type { Icon } from '../../Icon.ts'
import styles from './CountTiles.module.css'

interface CountTilesProps {
  tiles: readonly {
    readonly label: string
    readonly icon: Icon
    readonly color: string
    /** None as long as nobody knows. */
    readonly count: number | undefined
  }[]
}

/** Side by side, how much there is of each. */
export const CountTiles = ({ tiles }: CountTilesProps) => (
  <div className={styles.tiles}>
    {tiles.map(({ label, icon: TileIcon, color, count }) => (
      <div key={label} className={styles.tile} style={{ '--accent': color }}>
        <TileIcon width={18} height={18} />
        <strong>{count ?? '—'}</strong>
        <span>{label}</span>
      </div>
    ))}
  </div>
)

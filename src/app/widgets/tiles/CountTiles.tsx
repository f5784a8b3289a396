import type { Icon } from '../../Icon.ts'
import styles from './CountTiles.module.css'

interface CountTilesProps {
  tiles: readonly {
    readonly label: string
    readonly icon: Icon
    readonly color: string
    /** `undefined` while it is not known. */
    readonly count: number | undefined
  }[]
}

/** Several counts side by side. */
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

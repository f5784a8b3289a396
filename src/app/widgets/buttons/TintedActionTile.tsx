import type { Icon } from '../../Icon.ts'
import press from '../../theme/press.module.css'
import styles from './buttons.module.css'

interface TintedActionTileProps {
  label: string
  icon: Icon
  color: string
  onTap: () => void
}

/** A button that leads on after something is done. */
export const TintedActionTile = ({ label, icon: Icon, color, onTap }: TintedActionTileProps) => (
  <button type="button" className={`${styles.tinted} ${press.pressable}`} style={{ '--accent': color }} onClick={onTap}>
    <Icon width={18} height={18} />
    {label}
  </button>
)

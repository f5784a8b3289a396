import type { Icon } from '../Icon.ts'
import styles from './buttons.module.css'

interface DangerOutlineButtonProps {
  label: string
  icon: Icon
  onTap?: () => void
}

/** Refuses or removes something. */
export function DangerOutlineButton({ label, icon: Icon, onTap }: DangerOutlineButtonProps) {
  return (
    <button type="button" className={styles.danger} disabled={!onTap} onClick={onTap}>
      <Icon width={20} height={20} />
      {label}
    </button>
  )
}

import type { Icon } from '../../app/Icon.ts'
import styles from './AuthDialog.module.css'

interface DialogActionButtonProps {
  label: string
  icon: Icon
  color: string
  onTap: () => void
}

/** A filled button of a dialog about an account. */
export function DialogActionButton({ label, icon: Icon, color, onTap }: DialogActionButtonProps) {
  return (
    <button type="button" className={styles.button} style={{ '--accent': color }} onClick={onTap}>
      <Icon width={18} height={18} />
      {label}
    </button>
  )
}

import type { ReactNode } from 'react'
import styles from './dialogs.module.css'

/** The way out of a dialog, and beside it what it is for. */
export const DialogButtons = ({ onCancel, children }: { onCancel: () => void; children: ReactNode }) => (
  <div className={styles.buttons}>
    <button type="button" className={styles.cancel} onClick={() => onCancel()}>
      إلغاء
    </button>
    {children}
  </div>
)

import type { ReactNode } from 'react'
import styles from './dialogs.module.css'

/** The buttons of a dialog: one to cancel, and beside it the given ones. */
export const DialogButtons = ({ onCancel, children }: { onCancel: () => void; children: ReactNode }) => (
  <div className={styles.buttons}>
    <button type="button" className={styles.cancel} onClick={() => onCancel()}>
      إلغاء
    </button>
    {children}
  </div>
)

import type { ReactNode } from 'react'
import StarIcon from '~icons/ic/round-star'
import type { Icon } from '../Icon.ts'
import { openDialog } from '../navigation/openSheet.ts'
import { ConfirmActionButton } from './buttons/ConfirmActionButton.tsx'
import styles from './ConfirmDialog.module.css'

interface Question {
  title: string
  message: ReactNode
  accentColor: string
  icon: Icon
  confirmLabel: string
  /** `null` if the user can only confirm, or go back. */
  cancelLabel?: string | null
}

/** Asks the user. Returns true only for the confirming button: going back or tapping beside the dialog means no. */
export async function askToConfirm(question: Question): Promise<boolean> {
  return (await openDialog<boolean>((close) => <ConfirmDialog {...question} answer={close} />)) ?? false
}

function ConfirmDialog({ answer, ...question }: Question & { answer: (isConfirmed: boolean) => void }) {
  const { title, message, accentColor, icon: Icon, confirmLabel, cancelLabel = 'إلغاء' } = question
  return (
    <div className={styles.dialog} style={{ '--accent': accentColor }}>
      <span className={styles.icon}>
        <Icon width={32} height={32} />
      </span>
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.message}>{message}</p>
      <div className={styles.buttons}>
        {cancelLabel !== null && (
          <button type="button" className={styles.cancel} onClick={() => answer(false)}>
            {cancelLabel}
          </button>
        )}
        <div className={styles.confirm}>
          <ConfirmActionButton
            label={confirmLabel}
            icon={cancelLabel === null ? StarIcon : undefined}
            color={accentColor}
            onTap={() => answer(true)}
          />
        </div>
      </div>
    </div>
  )
}

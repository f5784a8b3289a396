import type { ReactNode } from 'react'
import type { Icon } from '../../../app/Icon.ts'
import styles from './ChoiceDialog.module.css'

interface ChoiceDialogProps {
  icon: Icon
  title: string
  /** Shown below the title, if the owner has to see which listing the question is about. */
  subject?: ReactNode
  text: string
  onCancel: () => void
  /** The answers, each a `ChoiceButton`. */
  children: ReactNode
}

/** Asks the owner of a listing to choose one of several answers. */
export const ChoiceDialog = ({ icon: TitleIcon, title, subject, text, onCancel, children }: ChoiceDialogProps) => (
  <div className={styles.dialog} dir="rtl">
    <h2 className={styles.title}>
      <span>
        <TitleIcon width={22} height={22} />
      </span>
      {title}
    </h2>
    {subject}
    <p className={styles.text}>{text}</p>
    {children}
    <button type="button" className={styles.cancel} onClick={onCancel}>
      إلغاء
    </button>
  </div>
)

interface ChoiceButtonProps {
  icon: Icon
  color: string
  title: string
  /** Stands at the end of the title's line. */
  aside?: ReactNode
  /** Explains what happens after this answer. */
  note: string
  isCurrent?: boolean
  onTap: (() => void) | undefined
}

export function ChoiceButton(props: ChoiceButtonProps) {
  const { icon: ChoiceIcon, color, title, aside, note, isCurrent, onTap } = props
  return (
    <button
      type="button"
      className={styles.option}
      style={{ '--accent': color }}
      aria-pressed={isCurrent}
      disabled={!onTap}
      onClick={onTap}
    >
      <ChoiceIcon width={22} height={22} />
      {title}
      {aside}
      <small>{note}</small>
    </button>
  )
}

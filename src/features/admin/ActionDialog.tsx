import { type ReactNode, useState } from 'react'
import type { Icon } from '../../app/Icon.ts'
import { openDialog } from '../../app/navigation/openSheet.ts'
import { ActionButton } from '../../app/widgets/buttons/ActionButton.tsx'
import { DialogCard } from '../../app/widgets/cards/DialogCard.tsx'
import { DialogButtons } from '../../app/widgets/dialogs/DialogButtons.tsx'
import { DialogTitle } from '../../app/widgets/dialogs/DialogTitle.tsx'
import styles from './ActionDialog.module.css'

interface ActionDialogProps {
  icon: Icon
  color: string
  title: string
  subtitle: string
  confirmLabel: string
  /** There is nothing to do yet. */
  isIdle?: boolean
  /** Answers whether it is done: only then the dialog closes, so that a failure loses nothing that was typed. */
  onConfirm: () => Promise<boolean>
  close: () => void
  children: ReactNode
}

/** Asks an admin for what an action needs, and does it. */
export function ActionDialog(props: ActionDialogProps) {
  const { icon, color, title, subtitle, confirmLabel, isIdle = false, onConfirm, close, children } = props
  const [isRunning, setIsRunning] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)

  async function confirm(): Promise<void> {
    setIsRunning(true)
    const isDone = await onConfirm()
    setHasFailed(!isDone)
    setIsRunning(false)
    if (isDone) close()
  }

  return (
    <DialogCard>
      <DialogTitle icon={icon} color={color} title={title} subtitle={subtitle} />
      {/* Whoever reads that it is done finds what he typed, not what he has corrected since. */}
      <div className={styles.fields} inert={isRunning}>
        {children}
      </div>
      <DialogButtons onCancel={close}>
        <ActionButton
          label={confirmLabel}
          icon={icon}
          color={color}
          isLoading={isRunning}
          // Only the answer may have been lost: then what stood before is a change too.
          onTap={isIdle && !hasFailed ? undefined : () => void confirm()}
        />
      </DialogButtons>
    </DialogCard>
  )
}

/** A tap beside it must not lose what was typed. */
export const openActionDialog = (content: (close: () => void) => ReactNode): void =>
  void openDialog((close) => content(() => close()), { closesOutside: false })

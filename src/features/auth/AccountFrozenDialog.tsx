import FrozenIcon from '~icons/ic/round-ac-unit'
import CheckIcon from '~icons/ic/round-check'
import { openDialog } from '../../app/navigation/openSheet.ts'
import { AuthDialog } from './AuthDialog.tsx'
import { DialogActionButton } from './DialogActionButton.tsx'

/** Tells why an account is frozen, or what to do where no reason was given. */
export function openAccountFrozenDialog(message: string): Promise<void> {
  return openDialog((close) => <AccountFrozenDialog message={message} onClose={close} />)
}

function AccountFrozenDialog({ message, onClose }: { message: string; onClose: () => void }) {
  return (
    <AuthDialog
      icon={FrozenIcon}
      color="var(--warning)"
      title="حساب مجمد"
      message={message || 'حسابك مجمد مؤقتاً. يرجى التواصل مع الدعم.'}
      buttons={<DialogActionButton label="حسناً" icon={CheckIcon} color="var(--warning)" onTap={onClose} />}
    />
  )
}

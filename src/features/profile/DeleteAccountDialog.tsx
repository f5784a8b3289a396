import { useState } from 'react'
import DeleteIcon from '~icons/ic/round-delete-forever'
import WarningIcon from '~icons/ic/round-warning'
import { showErrorSnackBar, showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { openDialog } from '../../app/navigation/openSheet.ts'
import { failureText } from '../../core/backend/failureText.ts'
import styles from './AccountDialog.module.css'
import { AccountDialog } from './AccountDialog.tsx'
import { performAccountDeletion } from './leaveAccount.ts'

const word = 'حذف'

export function openDeleteAccountDialog(): void {
  void openDialog((close) => <DeleteAccountDialog close={close} />, { closesOutside: false })
}

function DeleteAccountDialog({ close }: { close: () => void }) {
  const [isBusy, setIsBusy] = useState(false)

  async function confirm(typed: FormData): Promise<void> {
    if (String(typed.get('word')).trim() !== word) {
      showErrorSnackBar(`يرجى كتابة "${word}" للتأكيد`)
      return
    }
    setIsBusy(true)
    try {
      await performAccountDeletion()
      showSuccessSnackBar('تم حذف حسابك بنجاح')
    } catch (error) {
      showErrorSnackBar(`فشل حذف الحساب: ${failureText(error)}`)
    }
    close()
  }

  return (
    <AccountDialog
      icon={WarningIcon}
      title="حذف الحساب"
      accentColor="var(--error)"
      confirmLabel="حذف نهائي"
      confirmIcon={DeleteIcon}
      isBusy={isBusy}
      onCancel={close}
      onConfirm={(typed) => void confirm(typed)}
    >
      <p className={styles.text}>سيتم حذف حسابك نهائياً مع جميع بياناتك. هذا الإجراء لا يمكن التراجع عنه.</p>
      <label className={styles.confirmation}>
        اكتب "{word}" للتأكيد:
        <input name="word" type="text" placeholder={word} autoComplete="off" enterKeyHint="done" />
      </label>
    </AccountDialog>
  )
}

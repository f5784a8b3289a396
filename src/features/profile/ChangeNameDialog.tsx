import NameIcon from '~icons/ic/round-badge'
import SaveIcon from '~icons/ic/round-check'
import PersonIcon from '~icons/ic/round-person'
import TimerIcon from '~icons/ic/round-timer'
import { showErrorSnackBar } from '../../app/messages/snackBars.ts'
import { openDialog } from '../../app/navigation/openSheet.ts'
import { IconTextField } from '../../app/widgets/fields/IconTextField.tsx'
import { dropUnsaved, unsavedText } from '../../app/widgets/fields/unsavedText.ts'
import type { Store } from '../../core/backend/session.ts'
import type { AppUser } from '../../core/people/AppUser.ts'
import { currentUserCell } from '../../core/people/AuthController.ts'
import { canChangeName, defaultName, nameCooldownText } from '../../core/people/nameChange.ts'
import styles from './AccountDialog.module.css'
import { AccountDialog } from './AccountDialog.tsx'
import { changeName, nameField } from './changeName.ts'

export async function openChangeNameDialog(store: Store, accentColor: string): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  const firstText = unsavedText(store, nameField) ?? (user.name === defaultName ? '' : user.name)
  const name = await openDialog<string>(
    (close) => <ChangeNameDialog user={user} firstText={firstText} accentColor={accentColor} close={close} />,
    { closesOutside: false },
  )
  if (name) await changeName(store, name)
  else dropUnsaved(store, nameField)
}

interface ChangeNameDialogProps {
  user: AppUser
  firstText: string
  accentColor: string
  close: (name?: string) => void
}

function ChangeNameDialog({ user, firstText, accentColor, close }: ChangeNameDialogProps) {
  const isFree = canChangeName(user)

  function save(typed: FormData): void {
    const name = String(typed.get('name')).trim()
    if (name.length < 2) showErrorSnackBar('يرجى إدخال اسم صالح')
    else close(name)
  }

  return (
    <AccountDialog
      icon={NameIcon}
      title="تغيير الاسم"
      accentColor={accentColor}
      confirmLabel="حفظ"
      confirmIcon={SaveIcon}
      onCancel={close}
      onConfirm={isFree ? save : undefined}
    >
      {!isFree && user.lastNameChangeAt && (
        <p className={styles.notice}>
          <TimerIcon width={18} height={18} />
          يجب الانتظار {nameCooldownText(user.lastNameChangeAt)} قبل تغيير الاسم مرة أخرى
        </p>
      )}
      <IconTextField
        name="name"
        label="اسمك الجديد"
        icon={PersonIcon}
        accentColor={accentColor}
        defaultValue={firstText}
        disabled={!isFree}
        autoFocus={isFree}
        autoComplete="name"
        enterKeyHint="done"
      />
    </AccountDialog>
  )
}

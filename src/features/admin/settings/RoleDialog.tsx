import { useState } from 'react'
import AdminIcon from '~icons/ic/round-admin-panel-settings'
import PromoteIcon from '~icons/ic/round-arrow-upward'
import RemoveIcon from '~icons/ic/round-remove-moderator'
import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import { ActionButton } from '../../../app/widgets/buttons/ActionButton.tsx'
import { DialogCard } from '../../../app/widgets/cards/DialogCard.tsx'
import { DialogButtons } from '../../../app/widgets/dialogs/DialogButtons.tsx'
import { DialogTitle } from '../../../app/widgets/dialogs/DialogTitle.tsx'
import { adminUsersServiceCell } from '../../../core/administration/AdminUsersService.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import { isUuid } from '../../../core/tools/isUuid.ts'
import { readWholeNumber } from '../../../core/tools/readNumbers.ts'
import styles from './AdminSettingsScreen.module.css'
import { AdminTextField } from './AdminTextField.tsx'

type Role = 'admin' | 'client'

const roles = {
  admin: {
    title: 'إضافة مشرف',
    text: 'أدخل معرف المستخدم (DS-XXXXX) لترقيته إلى مشرف:',
    button: 'ترقية',
    icon: AdminIcon,
    buttonIcon: PromoteIcon,
    color: 'var(--success)',
    done: 'تمت ترقية المستخدم إلى مشرف!',
    doneColor: 'var(--success)',
    failure: 'فشل ترقية المستخدم: ',
  },
  client: {
    title: 'إزالة مشرف',
    text: 'أدخل معرف المستخدم (DS-XXXXX) لإعادته إلى مستخدم عادي:',
    button: 'إزالة',
    icon: RemoveIcon,
    buttonIcon: RemoveIcon,
    color: 'var(--error)',
    done: 'تمت إزالة صلاحيات المشرف!',
    doneColor: 'var(--warning)',
    failure: 'فشل إزالة المشرف: ',
  },
}

/** Makes somebody an admin, or an ordinary user again. */
export async function openRoleDialog(store: Store, role: Role): Promise<void> {
  const entry = await openDialog<string>((close) => <RoleDialog role={role} answer={close} />, { closesOutside: false })
  if (!entry) return
  const { done, doneColor, failure } = roles[role]
  try {
    const users = store.get(adminUsersServiceCell)
    const number = /^ds-/i.test(entry) ? readWholeNumber(entry.slice(3)) : undefined
    if (number === undefined && !isUuid(entry)) return showErrorSnackBar('صيغة المعرف غير صحيحة')
    const userId = number === undefined ? entry : await users.lookupUserByDisplayId(number)
    if (!userId) return showErrorSnackBar('لم يتم العثور على مستخدم بهذا المعرف')
    await users.changeRole(userId, role)
    showSuccessSnackBar(done, doneColor)
  } catch (error) {
    showErrorSnackBar(failure + failureText(error))
  }
}

function RoleDialog({ role, answer }: { role: Role; answer: (entry?: string) => void }) {
  const { title, text, button, icon, buttonIcon, color } = roles[role]
  const [typed, setTyped] = useState('')

  function confirm(): void {
    const entry = typed.trim()
    if (entry) answer(entry)
    else showErrorSnackBar('أدخل معرف المستخدم')
  }

  return (
    <DialogCard>
      <DialogTitle icon={icon} color={color} title={title} />
      <p className={styles.hint}>{text}</p>
      <AdminTextField hint="معرف المستخدم (DS-XXXXX)" value={typed} onChange={setTyped} />
      <DialogButtons onCancel={() => answer()}>
        <ActionButton label={button} icon={buttonIcon} color={color} onTap={confirm} />
      </DialogButtons>
    </DialogCard>
  )
}

import { useState } from 'react'
import MailIcon from '~icons/ic/round-email'
import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import { adminUsersServiceCell } from '../../../core/administration/AdminUsersService.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { ActionDialog, openActionDialog } from '../ActionDialog.tsx'

export function openNoticeDialog(store: Store, user: AppUser): void {
  // Sent twice, since nobody heard of the first time, it is told once.
  const id = crypto.randomUUID()
  openActionDialog((close) => <NoticeDialog id={id} store={store} user={user} close={close} />)
}

interface NoticeDialogProps {
  id: string
  store: Store
  user: AppUser
  close: () => void
}

function NoticeDialog({ id, store, user, close }: NoticeDialogProps) {
  const [title, setTitle] = useState('')
  const [body, setBody] = useState('')

  async function send(): Promise<boolean> {
    if (!title.trim() || !body.trim()) {
      showErrorSnackBar('أدخل العنوان والمحتوى')
      return false
    }
    try {
      await store.get(adminUsersServiceCell).notify(id, user.id, title.trim(), body.trim())
    } catch (error) {
      showErrorSnackBar(`فشل إرسال الإشعار: ${failureText(error)}`)
      return false
    }
    showSuccessSnackBar('تم إرسال الإشعار!', 'var(--primary)')
    return true
  }

  return (
    <ActionDialog
      icon={MailIcon}
      color="var(--primary)"
      title="إرسال إشعار"
      subtitle={`إرسال إشعار إلى: ${user.name}`}
      confirmLabel="إرسال"
      onConfirm={send}
      close={close}
    >
      <LabeledTextField label="العنوان" hint="" value={title} onChange={setTitle} />
      <LabeledTextField label="المحتوى" hint="" lines={3} value={body} onChange={setBody} />
    </ActionDialog>
  )
}

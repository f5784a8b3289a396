import { useState } from 'react'
import MailIcon from '~icons/ic/round-email'
import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import { adminUsersServiceCell } from '../../../core/administration/AdminUsersService.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { IdsOfWords } from '../../../core/tools/IdsOfWords.ts'
import { ActionDialog, openActionDialog } from '../ActionDialog.tsx'

export const openNoticeDialog = (store: Store, user: AppUser): void =>
  openActionDialog((close) => <NoticeDialog store={store} user={user} close={close} />)

interface NoticeDialogProps {
  store: Store
  user: AppUser
  close: () => void
}

function NoticeDialog({ store, user, close }: NoticeDialogProps) {
  const [title, setTitle] = useState('')
  const [body, setBody] = useState('')
  const [ids] = useState(() => new IdsOfWords())

  async function send(): Promise<boolean> {
    if (!title.trim() || !body.trim()) {
      showErrorSnackBar('أدخل العنوان والمحتوى')
      return false
    }
    const words = [title.trim(), body.trim()] as const
    try {
      await store.get(adminUsersServiceCell).notify(ids.idOf(...words), user.id, ...words)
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

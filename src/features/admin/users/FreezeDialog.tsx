import { useState } from 'react'
import FreezeIcon from '~icons/ic/round-ac-unit'
import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import type { Store } from '../../../core/backend/session.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { userDisplayId } from '../../../core/people/userDisplayId.ts'
import { ActionDialog, openActionDialog } from '../ActionDialog.tsx'
import { changeAccount } from './userActions.ts'

const usualReason = 'جُمّد من طرف الإدارة'

export const openFreezeDialog = (store: Store, user: AppUser): void =>
  openActionDialog((close) => <FreezeDialog store={store} user={user} close={close} />)

function FreezeDialog({ store, user, close }: { store: Store; user: AppUser; close: () => void }) {
  const [typed, setTyped] = useState(usualReason)
  const reason = typed.trim() || usualReason

  const freeze = () =>
    changeAccount(store, user, (service) => service.freeze(user.id, reason), {
      success: 'تم تجميد المستخدم',
      color: 'var(--warning)',
      failure: 'فشل تجميد المستخدم: ',
      changed: { ...user, isFrozen: true, frozenReason: reason },
    })

  return (
    <ActionDialog
      icon={FreezeIcon}
      color="var(--warning)"
      title="تجميد الحساب"
      subtitle={`${user.name} (${userDisplayId(user)})`}
      confirmLabel="تجميد"
      onConfirm={freeze}
      close={close}
    >
      <LabeledTextField label="سبب التجميد:" hint="أدخل سبب التجميد..." lines={2} value={typed} onChange={setTyped} />
    </ActionDialog>
  )
}

import { useState } from 'react'
import SwapIcon from '~icons/ic/round-swap-horiz'
import type { Store } from '../../../core/backend/session.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { UserRole } from '../../../core/people/UserRole.ts'
import { userDisplayId } from '../../../core/people/userDisplayId.ts'
import { ActionDialog, openActionDialog } from '../ActionDialog.tsx'
import { OptionRows } from './OptionRows.tsx'
import { useAccount } from './useAccount.ts'
import { changeAccount } from './userActions.ts'
import { roleLook } from './userLook.ts'

export const openRoleDialog = (store: Store, user: AppUser): void =>
  openActionDialog((close) => <RoleDialog store={store} user={user} close={close} />)

const choices = Object.entries(roleLook).map(([value, look]) => ({ value, label: value.toUpperCase(), ...look }))

function RoleDialog({ store, user: listed, close }: { store: Store; user: AppUser; close: () => void }) {
  const user = useAccount(listed)
  const [chosen, setChosen] = useState<UserRole>()
  const role = chosen ?? user.role

  const change = () =>
    changeAccount(store, user, (service) => service.changeRole(user.id, role), {
      success: `تم تغيير الدور إلى ${role}`,
      color: 'var(--gold)',
      failure: 'فشل تغيير الدور: ',
    })

  return (
    <ActionDialog
      icon={SwapIcon}
      color="var(--gold)"
      title="تغيير الدور"
      subtitle={`${user.name} (${userDisplayId(user)})`}
      confirmLabel="تغيير"
      isIdle={role === user.role}
      onConfirm={change}
      close={close}
    >
      <p>الدور الحالي: {user.role}</p>
      <OptionRows
        label="الدور"
        choices={choices}
        chosen={role}
        onChoose={(value) => setChosen(UserRole.parse(value))}
      />
    </ActionDialog>
  )
}

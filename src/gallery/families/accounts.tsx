import housePicture from '../../../backend/demo/pictures/algiers-casbah-1.webp'
import { showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import look from '../../app/theme/look.module.css'
import { AuthCreditsFooter } from '../../app/widgets/AuthCreditsFooter.tsx'
import { UserAvatar } from '../../app/widgets/pictures/UserAvatar.tsx'
import { openAccountFrozenDialog } from '../../features/auth/AccountFrozenDialog.tsx'
import { openEmailAlreadyRegisteredDialog } from '../../features/auth/EmailAlreadyRegisteredDialog.tsx'
import { openEmailConfirmationDialog } from '../../features/auth/EmailConfirmationDialog.tsx'
import { Example } from '../Example.tsx'

export const title = 'Accounts'

const photoUrl = new URL(housePicture, location.href).href
const longReason =
  'تم تجميد حسابك بعد عدة بلاغات من الضيوف عن منزل عبد الرحمان بن عبد القادر. سيراجع الفريق ذلك خلال يومين.'
const dialogs: Record<string, () => Promise<unknown>> = {
  'البريد مسجل': openEmailAlreadyRegisteredDialog,
  'تأكيد البريد': () => openEmailConfirmationDialog('abderrahmane.benabdelkader.elhachemi@entreprise-jijel.dz'),
  'حساب مجمد، مع سبب': () => openAccountFrozenDialog(longReason),
  'حساب مجمد، بلا سبب': () => openAccountFrozenDialog(''),
}

export default function Accounts() {
  return (
    <>
      <Example name="dialogs of the sign-in">
        {Object.entries(dialogs).map(([name, open]) => (
          <button key={name} type="button" className={look.outlinedButton} onClick={() => void open()}>
            {name}
          </button>
        ))}
      </Example>
      <Example name="UserAvatar: photo, broken photo, initials, nobody">
        <div style={{ display: 'flex', alignItems: 'center', gap: 12 }}>
          <UserAvatar user={{ name: 'ياسمين', photoUrl }} radius={30} color="var(--primary)" />
          <UserAvatar
            user={{ name: 'سليم', photoUrl: 'https://127.0.0.1:59999/x.webp' }}
            radius={30}
            color="var(--gold)"
          />
          <UserAvatar
            user={{ name: 'sara', photoUrl: null }}
            radius={24}
            color="var(--secondary)"
            onTap={() => showSuccessSnackBar('sara')}
          />
          <UserAvatar user={{ name: 'عبد الرحمان', photoUrl: '' }} radius={16} color="var(--success)" />
          <UserAvatar user={null} radius={16} color="var(--error)" />
        </div>
      </Example>
      <Example name="AuthCreditsFooter">
        <AuthCreditsFooter />
      </Example>
    </>
  )
}

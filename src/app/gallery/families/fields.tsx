import EmailIcon from '~icons/ic/outline-email'
import LockIcon from '~icons/ic/outline-lock'
import { IconTextField } from '../../fields/IconTextField.tsx'
import { PasswordField } from '../../fields/PasswordField.tsx'
import { Example } from '../Example.tsx'

export const title = 'Fields'

export default function Fields() {
  return (
    <>
      <Example name="IconTextField: empty, filled">
        <IconTextField label="البريد الإلكتروني" icon={EmailIcon} />
        <IconTextField
          label="البريد الإلكتروني"
          icon={EmailIcon}
          dir="ltr"
          defaultValue="abderrahmane.benabdelkader.elhachemi@entreprise-jijel.dz"
        />
      </Example>
      <Example name="PasswordField">
        <PasswordField label="كلمة المرور" icon={LockIcon} accentColor="var(--gold)" defaultValue="secret-123" />
      </Example>
    </>
  )
}

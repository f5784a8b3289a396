import EmailIcon from '~icons/ic/outline-email'
import { IconTextField } from '../../app/widgets/fields/IconTextField.tsx'

export const EmailField = (props: { defaultValue?: string; accentColor?: string }) => (
  <IconTextField
    label="البريد الإلكتروني"
    icon={EmailIcon}
    name="email"
    type="email"
    dir="ltr"
    autoComplete="username"
    autoCapitalize="none"
    spellCheck={false}
    {...props}
  />
)

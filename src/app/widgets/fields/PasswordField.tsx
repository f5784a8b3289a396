import { type ComponentProps, useState } from 'react'
import HiddenIcon from '~icons/ic/outline-visibility'
import ShownIcon from '~icons/ic/outline-visibility-off'
import { IconTextField } from './IconTextField.tsx'
import styles from './PasswordField.module.css'

/** A field for a password. The user can make it visible, since it is hard to type unseen on a phone. */
export function PasswordField(props: Omit<ComponentProps<typeof IconTextField>, 'type' | 'trailing'>) {
  const [isShown, setIsShown] = useState(false)
  const EyeIcon = isShown ? ShownIcon : HiddenIcon
  return (
    <IconTextField
      {...props}
      type={isShown ? 'text' : 'password'}
      dir="ltr"
      autoCapitalize="none"
      autoCorrect="off"
      spellCheck={false}
      trailing={
        <button
          type="button"
          className={styles.eye}
          aria-label="إظهار كلمة المرور"
          aria-pressed={isShown}
          onClick={() => setIsShown(!isShown)}
        >
          <EyeIcon width={20} height={20} />
        </button>
      }
    />
  )
}

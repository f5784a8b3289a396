import { type ComponentProps, type ReactNode, useId } from 'react'
import { textLimits } from '../../../core/tools/textLimits.ts'
import type { Icon } from '../../Icon.ts'
import styles from './IconTextField.module.css'

interface IconTextFieldProps extends Omit<ComponentProps<'input'>, 'placeholder' | 'className'> {
  /** Shown in the empty field, and above a typed text. */
  label: string
  icon: Icon
  accentColor?: string
  /** At the end of the field, such as a button. */
  trailing?: ReactNode
}

/** A text field of the account screens. */
export function IconTextField({ label, icon: Icon, accentColor, trailing, ...input }: IconTextFieldProps) {
  const id = useId()
  return (
    <div className={styles.field} style={{ '--accent': accentColor ?? 'var(--primary)' }}>
      <Icon className={styles.icon} width={20} height={20} />
      <input id={id} placeholder=" " dir="auto" maxLength={textLimits.line} {...input} />
      <label htmlFor={id}>{label}</label>
      {trailing}
    </div>
  )
}

import type { ReactNode } from 'react'
import type { Icon } from '../../app/Icon.ts'
import { UserLines } from '../../app/widgets/UserText.tsx'
import styles from './AuthDialog.module.css'

interface AuthDialogProps {
  icon: Icon
  color: string
  title: string
  titleColor?: string
  message: string
  /** Stands between the message and the buttons. */
  children?: ReactNode
  buttons: ReactNode
}

/** The frame of the dialogs about an account. */
export function AuthDialog(props: AuthDialogProps) {
  const { icon: Icon, color, title, titleColor = color, message, children, buttons } = props
  return (
    <div className={styles.dialog} style={{ '--accent': color, '--title': titleColor }}>
      <Icon className={styles.icon} width={40} height={40} />
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.message}>
        <UserLines text={message} />
      </p>
      {children}
      <div className={styles.buttons}>{buttons}</div>
    </div>
  )
}

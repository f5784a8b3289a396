import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { todayCell } from '../../core/device/todayCell.ts'
import { GradientText } from '../theme/GradientText.tsx'
import styles from './AuthCreditsFooter.module.css'

/** The footer of the sign-in pages and of the page about the app. Children are shown above its last line. */
export function AuthCreditsFooter({ children }: { children?: ReactNode }) {
  const year = useAtomValue(todayCell).getFullYear()
  return (
    <footer className={styles.footer} dir="ltr">
      <p className={styles.rights}>© {year} Tavelo</p>
      <p className={styles.powered}>
        Powered by{' '}
        <strong>
          <GradientText>Quorvantelis</GradientText>
        </strong>
      </p>
      {children}
      <p className={styles.origin}>
        <span>🇩🇿</span>
        Designed & Developed in Algeria
      </p>
    </footer>
  )
}

import type { ReactNode } from 'react'
import HomeIcon from '~icons/ic/round-home'
import type { Icon } from '../../../app/Icon.ts'
import look from '../../../app/theme/look.module.css'
import styles from './BookingCard.module.css'

interface BookingCardProps {
  title: string
  color: string
  /** To which the strip on top of the card runs from the colour. */
  secondColor: string
  status: string
  statusIcon: Icon
  children: ReactNode
  /** What the guest should know now. */
  footer: ReactNode
}

/** The frame that the guest's bookings have in common. */
export function BookingCard(props: BookingCardProps) {
  const { title, color, secondColor, status, statusIcon: StatusIcon, children, footer } = props
  return (
    <article className={styles.card} style={{ '--accent': color, '--second': secondColor }}>
      <header className={styles.header}>
        <span className={look.iconBox}>
          <HomeIcon width={18} height={18} />
        </span>
        <h2>{title || 'بيت غير معروف'}</h2>
        <span className={`${look.inked} ${styles.status}`}>
          <StatusIcon width={14} height={14} />
          {status}
        </span>
      </header>
      {children}
      <footer className={styles.footer}>{footer}</footer>
    </article>
  )
}

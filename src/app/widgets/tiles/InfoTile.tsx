import type { ReactNode } from 'react'
import type { Icon } from '../../Icon.ts'
import { UserLines, UserText } from '../UserText.tsx'
import styles from './InfoTile.module.css'

interface InfoTileProps {
  icon: Icon
  title: string
  subtitle?: string
  color?: string
  onTap?: () => void
  /** Shown at the far end. If it is a control of its own, leave out `onTap`. */
  trailing?: ReactNode
}

/** A row that tells something, or leads somewhere. */
export function InfoTile({ icon: Icon, title, subtitle, color = 'var(--primary)', onTap, trailing }: InfoTileProps) {
  const Row = onTap ? 'button' : 'div'
  return (
    <Row type={onTap && 'button'} className={styles.tile} style={{ '--accent': color }} onClick={onTap}>
      <Icon className={styles.icon} width={24} height={24} />
      <span className={styles.texts}>
        <UserText className={styles.title} text={title} />
        {subtitle !== undefined && (
          <span className={styles.subtitle}>
            <UserLines text={subtitle} />
          </span>
        )}
      </span>
      {trailing}
    </Row>
  )
}

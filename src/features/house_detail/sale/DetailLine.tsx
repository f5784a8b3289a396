import type { Icon } from '../../../app/Icon.ts'
import styles from './DetailLine.module.css'

interface DetailLineProps {
  icon: Icon
  color: string
  children: string
}

export const DetailLine = ({ icon: Icon, color, children }: DetailLineProps) => (
  <p className={styles.line} style={{ '--accent': color }}>
    <Icon width={16} height={16} />
    <span>{children}</span>
  </p>
)

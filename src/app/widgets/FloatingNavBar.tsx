import type { ComponentType, SVGProps } from 'react'
import look from '../theme/look.module.css'
import styles from './FloatingNavBar.module.css'

export interface NavBarItem {
  icon: ComponentType<SVGProps<SVGSVGElement>>
  label: string
  color: string
  badgeCount?: number
}

interface FloatingNavBarProps {
  selectedIndex: number
  items: readonly NavBarItem[]
  onSelect: (index: number) => void
  accentColor: string
  /** False if the page has more to show behind the bar than the end of a text. */
  fadesPage?: boolean
}

/** The tab bar, floating above the lower edge. */
export function FloatingNavBar({ selectedIndex, items, onSelect, accentColor, fadesPage = true }: FloatingNavBarProps) {
  return (
    <nav
      className={styles.bar}
      data-fades-page={fadesPage}
      aria-label="التنقل"
      style={{ '--accent': accentColor }}
      dir="rtl"
    >
      {items.map(({ icon: Icon, label, color, badgeCount = 0 }, index) => (
        <button
          key={label}
          type="button"
          className={styles.item}
          style={{ '--item': color }}
          aria-current={index === selectedIndex ? 'page' : undefined}
          onClick={() => onSelect(index)}
        >
          <span className={styles.icon}>
            <Icon width={20} height={20} />
            {badgeCount > 0 && (
              <span className={styles.badge}>
                {badgeCount}
                <span className={look.spoken}> جديد</span>
              </span>
            )}
          </span>
          <span className={styles.label}>{label}</span>
        </button>
      ))}
    </nav>
  )
}

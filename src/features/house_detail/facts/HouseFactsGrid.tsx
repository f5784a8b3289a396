import { PhoneNumber } from '../../../app/widgets/PhoneNumber.tsx'
import type { House } from '../../../core/houses/House.ts'
import styles from './HouseFactsGrid.module.css'
import { houseFacts } from './houseFacts.ts'

export function HouseFactsGrid({ house }: { house: House }) {
  const facts = houseFacts(house)
  if (!facts.length) return null
  return (
    <ul className={styles.facts}>
      {facts.map(({ label, value, icon: Icon, isExtra, isPhone }) => (
        <li key={label} className={styles.fact} data-extra={isExtra}>
          <Icon width={20} height={20} />
          <bdi className={styles.value}>{isPhone ? <PhoneNumber phone={value} /> : value}</bdi>
          <span className={styles.label}>{label}</span>
        </li>
      ))}
    </ul>
  )
}

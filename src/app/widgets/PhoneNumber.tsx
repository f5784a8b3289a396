import { dialled } from '../../core/tools/dialled.ts'
import { plainDigits } from '../../core/tools/readNumbers.ts'
import styles from './PhoneNumber.module.css'

/** Somebody's number: a tap calls it. */
export function PhoneNumber({ phone }: { phone: string }) {
  const number = dialled(phone)
  // Groups of Arabic digits would stand in the wrong order.
  const text = <bdi dir="ltr">{plainDigits(phone)}</bdi>
  if (!number) return text
  return (
    <a className={styles.number} href={`tel:${number}`}>
      {text}
    </a>
  )
}

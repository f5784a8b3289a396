import CloseIcon from '~icons/ic/round-close'
import RangeIcon from '~icons/ic/round-date-range'
import { nightsBetween } from '../../../core/tools/days.ts'
import type { Selection } from './chooseDay.ts'
import styles from './SelectionBanner.module.css'

const dayAndMonth = (date: Date) => `${date.getDate()}/${date.getMonth() + 1}`

/** Says which days are marked, and how many nights that makes. */
export function SelectionBanner({ selection, onClear }: { selection: Selection; onClear: () => void }) {
  const { checkIn, checkOut } = selection
  if (!checkIn) return null
  const nights = checkOut ? Math.max(nightsBetween(checkIn, checkOut), 1) : 0
  return (
    <div className={styles.banner} role="status">
      <RangeIcon width={18} height={18} />
      <p>
        {checkOut ? (
          <>
            <bdi>{dayAndMonth(checkIn)}</bdi> ←{' '}
            <bdi>
              {dayAndMonth(checkOut)}/{checkOut.getFullYear()}
            </bdi>{' '}
            · {nights === 1 ? 'ليلة واحدة' : `${nights} ليالي`}
          </>
        ) : (
          <>
            دخول: <bdi>{dayAndMonth(checkIn)}</bdi> — اختر الخروج
          </>
        )}
      </p>
      <button type="button" className={styles.clear} aria-label="إلغاء التحديد" onClick={onClear}>
        <CloseIcon width={16} height={16} />
      </button>
    </div>
  )
}

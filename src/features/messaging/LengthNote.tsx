import { textLimits } from '../../core/tools/textLimits.ts'
import styles from './LengthNote.module.css'

export const isTooLong = (length: number): boolean => length > textLimits.text

/** Tells that a text is longer than can be sent: a field that cut what is pasted would lose its end without a word. */
export const LengthNote = ({ length }: { length: number }) =>
  isTooLong(length) && (
    <p className={styles.note} role="status">
      الرسالة أطول من المسموح: <bdi dir="ltr">{`${length} / ${textLimits.text}`}</bdi> حرف
    </p>
  )

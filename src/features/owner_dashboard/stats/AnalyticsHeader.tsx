import { glowShadow } from '../../../app/theme/shadows.ts'
import { LivePulsePainter } from '../../../app/widgets/decorations/LivePulsePainter.tsx'
import styles from './AnalyticsHeader.module.css'

/** Says that the numbers below it are live. */
export const AnalyticsHeader = ({ color }: { color: string }) => (
  <header className={styles.header} style={{ '--accent': color, boxShadow: glowShadow(color, 20, 0.3) }}>
    <LivePulsePainter color={color} cycle="4s" />
    <span className={styles.words}>
      <strong className={styles.title}>لوحة التحليلات</strong>
      <span className={styles.subtitle}>بيانات مباشرة · تحديث مستمر</span>
    </span>
    <span className={styles.dot} />
  </header>
)

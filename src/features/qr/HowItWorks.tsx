import look from '../../app/theme/look.module.css'
import styles from './HowItWorks.module.css'

const steps = [
  { text: 'يحجز العميل المنزل عبر التطبيق', color: 'var(--primary)' },
  { text: 'عند الوصول، اعرض رمز QR هذا', color: 'var(--secondary)' },
  { text: 'يمسح العميل الرمز لتأكيد الوصول', color: 'var(--success)' },
]

/** Explains what the owner and the guest do with a code. */
export const HowItWorks = () => (
  <section className={styles.panel}>
    <h2>كيف يعمل؟</h2>
    <ol>
      {steps.map(({ text, color }, index) => (
        <li key={text} style={{ '--accent': color }}>
          <span className={look.inked}>{index + 1}</span>
          {text}
        </li>
      ))}
    </ol>
  </section>
)

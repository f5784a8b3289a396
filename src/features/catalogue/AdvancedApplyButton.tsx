import CheckIcon from '~icons/ic/round-check-circle'
import turning from '../../app/theme/turningBorder.module.css'
import styles from './AdvancedApplyButton.module.css'

const glowColors = ['cyan', 'lime', 'yellow', 'red', 'violet', 'blue']

/** Applies the filters, and stays in sight while the sheet scrolls. Its glow is animated without repainting. */
export function AdvancedApplyButton({ onTap }: { onTap: () => void }) {
  return (
    <div className={styles.place}>
      <button type="button" className={styles.button} onClick={onTap}>
        <span className={styles.glow} aria-hidden>
          {glowColors.map((color, index) => (
            <span key={color} style={{ '--light': color, animationDelay: `${index - 6}s` }} />
          ))}
        </span>
        <span className={turning.border} aria-hidden />
        <span className={styles.label}>
          <CheckIcon width={18} height={18} />
          <span>تطبيق</span>
        </span>
      </button>
    </div>
  )
}

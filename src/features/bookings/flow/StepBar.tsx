import DatesIcon from '~icons/ic/round-calendar-month'
import DoneIcon from '~icons/ic/round-check'
import PersonIcon from '~icons/ic/round-person'
import ReviewIcon from '~icons/ic/round-receipt-long'
import look from '../../../app/theme/look.module.css'
import styles from './StepBar.module.css'

const steps = [
  { label: 'التواريخ', icon: DatesIcon },
  { label: 'المعلومات', icon: PersonIcon },
  { label: 'مراجعة', icon: ReviewIcon },
]

/** Shows how far the guest has come, and leads back to the finished steps. */
export function StepBar({ current, onStep }: { current: number; onStep: (step: number) => void }) {
  return (
    <ol className={styles.bar}>
      {steps.map(({ label, icon }, step) => {
        const state = step < current ? 'done' : step === current ? 'current' : 'ahead'
        const Icon = state === 'done' ? DoneIcon : icon
        return (
          <li key={label} data-state={state}>
            <button
              type="button"
              className={look.inked}
              disabled={state !== 'done'}
              aria-current={state === 'current' ? 'step' : undefined}
              onClick={() => onStep(step)}
            >
              <span className={`${styles.circle} ${state === 'ahead' ? '' : look.accentFill}`}>
                <Icon width={18} height={18} />
              </span>
              {label}
            </button>
          </li>
        )
      })}
    </ol>
  )
}

import CalendarIcon from '~icons/ic/round-calendar-today'
import ActiveIcon from '~icons/ic/round-check-circle'
import InfoIcon from '~icons/ic/round-info'
import PausedIcon from '~icons/ic/round-pause'
import TimerIcon from '~icons/ic/round-timer'
import WarningIcon from '~icons/ic/round-warning'
import BadgeIcon from '~icons/ic/round-workspace-premium'
import type { Icon } from '../../../app/Icon.ts'
import { counted } from '../../../core/tools/counted.ts'
import { dayText } from '../../../core/tools/days.ts'
import { planArabicName, planColorFromHex, planDescription } from '../planLook.ts'
import type { OwnPlan } from './ownPlanCell.ts'
import styles from './PlanStatusCard.module.css'

const badges = {
  paused: { icon: PausedIcon, text: 'متوقّف ⏸', color: 'var(--primary)' },
  running: { icon: ActiveIcon, text: 'نشط', color: 'var(--success)' },
  ended: { icon: WarningIcon, text: 'منتهي', color: 'var(--warning)' },
  free: { icon: ActiveIcon, text: 'نشط', color: 'var(--success)' },
  none: { icon: WarningIcon, text: 'بدون خطة', color: 'var(--warning)' },
}

/** The owner's plan: whether it runs, and for how long. */
export function PlanStatusCard({ plan, state, expiresAt, daysLeft }: OwnPlan) {
  const color = plan ? planColorFromHex(plan.colorHex) : 'var(--text-muted)'
  const { icon: StateIcon, text, color: stateColor } = badges[plan ? state : 'none']
  const isOn = state === 'running' || state === 'paused'
  return (
    <section className={styles.card} data-on={isOn} style={{ '--accent': color }}>
      <header className={styles.header}>
        <span className={styles.icon}>
          <BadgeIcon width={24} height={24} />
        </span>
        <div className={styles.words}>
          <h2>{plan ? planArabicName(plan.name) : 'بدون خطة'}</h2>
          <p>{plan ? planDescription(plan) : 'لم يتم الاشتراك بعد'}</p>
        </div>
        <span className={styles.badge} style={{ '--accent': stateColor }}>
          <StateIcon width={12} height={12} />
          {text}
        </span>
      </header>
      {isOn && expiresAt && <TimeLeft isPaused={state === 'paused'} expiresAt={expiresAt} daysLeft={daysLeft} />}
      {state === 'ended' && (
        <Notice
          color="var(--warning)"
          text="خطتك الحالية منتهية. اشترك من جديد للاستمرار في استخدام الميزات المدفوعة."
        />
      )}
      {plan?.isFree && (
        <Notice
          color="var(--primary)"
          text="أنت حالياً على الخطة المجانية. اشترك في خطة مدفوعة للحصول على ميزات إضافية."
        />
      )}
    </section>
  )
}

function TimeLeft({ isPaused, expiresAt, daysLeft }: { isPaused: boolean; expiresAt: Date; daysLeft: number }) {
  const color = isPaused
    ? 'var(--primary)'
    : daysLeft > 7
      ? 'var(--success)'
      : daysLeft > 3
        ? 'var(--warning)'
        : 'var(--error)'
  return (
    <>
      <div className={styles.facts}>
        <Fact
          icon={isPaused ? PausedIcon : TimerIcon}
          label={isPaused ? 'الأيام المتبقية (متوقّف)' : 'الأيام المتبقية'}
          value={`${counted(daysLeft, 'يوم')}${isPaused ? ' ⏸' : ''}`}
          color={color}
        />
        <Fact icon={CalendarIcon} label="تاريخ الانتهاء" value={dayText(expiresAt)} color="var(--primary)" />
      </div>
      <div className={styles.bar} style={{ '--accent': color }}>
        <div style={{ width: `${Math.min(Math.max(daysLeft / 30, 0), 1) * 100}%` }} />
      </div>
    </>
  )
}

const Fact = ({ icon: FactIcon, label, value, color }: { icon: Icon; label: string; value: string; color: string }) => (
  <div className={styles.fact} style={{ '--accent': color }}>
    <span>
      <FactIcon width={14} height={14} />
      {label}
    </span>
    <strong className={styles.value}>
      <bdi>{value}</bdi>
    </strong>
  </div>
)

const Notice = ({ text, color }: { text: string; color: string }) => (
  <p className={styles.notice} style={{ '--accent': color }}>
    <InfoIcon width={18} height={18} />
    {text}
  </p>
)

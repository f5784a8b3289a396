import CancelIcon from '~icons/ic/round-cancel'
import DoneIcon from '~icons/ic/round-check-circle'
import OwnerIcon from '~icons/ic/round-home-work'
import PersonIcon from '~icons/ic/round-person'
import AbsentIcon from '~icons/ic/round-person-off'
import ScannerIcon from '~icons/ic/round-qr-code-scanner'
import StarIcon from '~icons/ic/round-star'
import ShieldIcon from '~icons/ic/round-verified-user'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { bookingHistoryScore, ratingQrScore, trustScore } from '../../../core/people/trustScore.ts'
import { type Factor, ReliabilityFactorRow } from './ReliabilityFactorRow.tsx'
import styles from './ReliabilityPanel.module.css'
import { TrustBadge } from './TrustBadge.tsx'
import { scoreColor, scoreText, trustLook } from './trustLook.ts'

const share = (part: number, whole: number) => (whole > 0 ? part / whole : 0)

/** The parts of a guest's score. Cancelled and missed stays have a green bar as long as they are few. */
function guestFactors(user: AppUser): Factor[] {
  const { bookingsCompleted, bookingsCancelled, bookingsNoshow, qrConfirmations, qrTotal } = user
  const bookings = bookingsCompleted + bookingsCancelled + bookingsNoshow
  const kept = 1 - share(bookingsCancelled, bookings)
  const attended = 1 - share(bookingsNoshow, bookings)
  return [
    {
      label: 'التزام الحجز',
      color: 'var(--success)',
      icon: DoneIcon,
      value: bookings ? `${bookingsCompleted}/${bookings}` : undefined,
      weight: 55,
      reached: share(bookingsCompleted, bookings),
    },
    {
      label: 'تأكيد الحضور',
      color: 'var(--primary)',
      icon: ScannerIcon,
      value: bookings && qrTotal ? `${qrConfirmations}/${qrTotal}` : undefined,
      weight: 25,
      reached: share(qrConfirmations, qrTotal),
    },
    {
      label: 'حجوزات ملغاة',
      color: scoreColor(kept * 100),
      icon: CancelIcon,
      value: bookings ? `${(100 - kept * 100).toFixed(0)}%` : undefined,
      weight: 8,
      reached: kept,
    },
    {
      label: 'مرات الغياب',
      color: scoreColor(attended * 100),
      icon: AbsentIcon,
      value: bookings ? `${bookingsNoshow}/${bookings}` : undefined,
      weight: 12,
      reached: attended,
    },
  ]
}

function ownerFactors(user: AppUser): Factor[] {
  const { ownerRating, ownerRatingCount, renterBookingsCompleted: bookings, renterQrConfirmations: arrivals } = user
  return [
    {
      label: 'رضا الضيوف',
      color: 'var(--gold)',
      icon: StarIcon,
      value: ownerRatingCount ? `${ownerRating.toFixed(1)}/5` : undefined,
      weight: 50,
      reached: ownerRating / 5,
    },
    {
      label: 'إنجاز الحجوزات',
      color: 'var(--success)',
      icon: DoneIcon,
      // The bar is full from ten on. "3/10" would read as if seven stays had failed.
      value: bookings ? String(bookings) : undefined,
      weight: 30,
      reached: bookings / 10,
    },
    {
      label: 'تسهيل الحضور',
      color: 'var(--primary)',
      icon: ScannerIcon,
      value: bookings ? `${arrivals}/${bookings}` : arrivals ? String(arrivals) : undefined,
      weight: 20,
      reached: arrivals / (bookings || 5),
    },
  ]
}

/** Everything that a user's reliability is made of. */
export function ReliabilityPanel({ user }: { user: AppUser }) {
  const score = trustScore(user)
  return (
    <div className={styles.panel} dir="rtl">
      <header className={styles.header}>
        <ShieldIcon width={20} height={20} style={{ color: trustLook(user, score).color }} />
        {score === undefined ? (
          <h3>لا توجد حجوزات بعد</h3>
        ) : (
          <h3>
            مستوى الموثوقية: <bdi>{scoreText(score)}</bdi>
          </h3>
        )}
        <TrustBadge user={user} />
      </header>
      <Side title="📍 كعميل" color="var(--primary)" factors={guestFactors(user)} />
      <Side title="🏠 كمالك" color="var(--secondary)" factors={ownerFactors(user)} />
      <div className={styles.summary}>
        <Summary color="var(--primary)" icon={PersonIcon} label="موثوقية كعميل" score={bookingHistoryScore(user)} />
        <Summary color="var(--secondary)" icon={OwnerIcon} label="موثوقية كمالك" score={ratingQrScore(user)} />
      </div>
    </div>
  )
}

function Side({ title, color, factors }: { title: string; color: string; factors: readonly Factor[] }) {
  return (
    <section className={styles.side} style={{ '--accent': color }}>
      <h4 className={styles.title}>{title}</h4>
      {factors.map((factor) => (
        <ReliabilityFactorRow key={factor.label} factor={factor} />
      ))}
    </section>
  )
}

interface SummaryProps {
  color: string
  icon: typeof PersonIcon
  label: string
  score: number | undefined
}

function Summary({ color, icon: Icon, label, score }: SummaryProps) {
  return (
    <p className={styles.tile} style={{ '--accent': color }}>
      <Icon width={20} height={20} />
      {label}
      <strong dir="ltr">{scoreText(score)}</strong>
    </p>
  )
}

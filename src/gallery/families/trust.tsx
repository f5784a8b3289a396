/*
 * Shows the trust badge and the reliability panel for four sample people with different booking
 * records. The people are parsed once at load, and both widgets walk the same table.
 */
import { ReliabilityPanel } from '../../app/widgets/trust/ReliabilityPanel.tsx'
import { TrustBadge } from '../../app/widgets/trust/TrustBadge.tsx'
import { AppUser } from '../../core/people/AppUser.ts'
import { Example } from '../Example.tsx'

export const title = 'Trust'

/**
 * The counters are spread last, so they could also replace the id or name.
 */
const person = (counters: object) => AppUser.fromJson({ id: 'a', name: 'عبد الرحمان', ...counters })
/**
 * The keys become React keys and panel headings. The samples run from no record at all, through 12
 * completed against 1 cancelled, to none completed and 4 cancelled or missed.
 */
const people = {
  new: person({}),
  reliable: person({
    bookings_completed: 12,
    bookings_cancelled: 1,
    qr_confirmations: 11,
    qr_total: 12,
    owner_rating: 4.6,
    owner_rating_count: 8,
    renter_bookings_completed: 14,
    renter_qr_confirmations: 11,
  }),
  middling: person({ bookings_completed: 2, bookings_cancelled: 2, bookings_noshow: 1 }),
  unreliable: person({ bookings_noshow: 3, bookings_cancelled: 1 }),
}

export default function Trust() {
  return (
    <>
      <Example name="TrustBadge, and without its frame">
        {Object.entries(people).map(([name, user]) => (
          <div key={name} style={{ display: 'flex', gap: 16, marginBottom: 8 }}>
            <TrustBadge user={user} />
            <TrustBadge user={user} isCompact />
          </div>
        ))}
      </Example>
      {Object.entries(people).map(([name, user]) => (
        <Example key={name} name={`ReliabilityPanel: ${name}`}>
          <ReliabilityPanel user={user} />
        </Example>
      ))}
    </>
  )
}

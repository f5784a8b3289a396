import { type ReactNode, useRef, useState } from 'react'
import type { Icon } from '../../../app/Icon.ts'
import look from '../../../app/theme/look.module.css'
import { IconCircle } from '../../../app/widgets/IconCircle.tsx'
import { PageFrame } from '../../../app/widgets/PageFrame.tsx'
import { PullToRefresh } from '../../../app/widgets/PullToRefresh.tsx'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { Skeleton } from '../../../app/widgets/Skeleton.tsx'
import type { Reading } from '../../../core/backend/Known.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import styles from './BookingTabs.module.css'

interface BookingTab {
  readonly label: string
  readonly bookings: readonly Booking[]
  readonly draw: (booking: Booking) => ReactNode
  /** What it says when there is none. */
  readonly title: string
  readonly hint: string
  readonly icon: Icon
  readonly color: string
}

interface BookingTabsProps {
  tabs: readonly BookingTab[]
  reading: Reading
  onRefresh: () => Promise<unknown>
}

/** Bookings under a few tabs, between which the finger moves sideways. */
export function BookingTabs({ tabs, reading, onRefresh }: BookingTabsProps) {
  const pages = useRef<HTMLDivElement>(null)
  const [current, setCurrent] = useState(0)

  const show = (index: number) => pages.current?.children[index]?.scrollIntoView({ block: 'nearest', inline: 'start' })
  const follow = ({ scrollLeft, clientWidth }: HTMLElement) =>
    // From right to left the way is counted below zero.
    clientWidth > 0 && setCurrent(Math.round(Math.abs(scrollLeft) / clientWidth))

  const bar = (
    <div className={styles.bar} role="tablist" style={{ '--current': current, '--count': tabs.length }}>
      {tabs.map(({ label }, index) => (
        <button
          key={label}
          type="button"
          role="tab"
          aria-selected={index === current}
          className={index === current ? look.inked : undefined}
          onClick={() => show(index)}
        >
          {label}
        </button>
      ))}
    </div>
  )
  return (
    <PageFrame title="الحجوزات">
      <div className={styles.tabs}>
        {bar}
        <div ref={pages} className={styles.pages} onScroll={({ currentTarget }) => follow(currentTarget)}>
          {tabs.map((tab, index) => (
            <section key={tab.label} className={styles.page} aria-label={tab.label} inert={index !== current}>
              <PullToRefresh onRefresh={onRefresh}>
                <TabContent tab={tab} reading={reading} onRetry={() => void onRefresh()} />
              </PullToRefresh>
            </section>
          ))}
        </div>
      </div>
    </PageFrame>
  )
}

function TabContent({ tab, reading, onRetry }: { tab: BookingTab; reading: Reading; onRetry: () => void }) {
  const { bookings, draw, title, hint, icon, color } = tab
  if (bookings.length) {
    return (
      <ul className={styles.list}>
        {bookings.map((booking) => (
          <li key={booking.id}>{draw(booking)}</li>
        ))}
      </ul>
    )
  }
  if (reading === 'awaited') {
    return (
      <div className={styles.list}>
        <Skeleton height={190} radius={16} />
        <Skeleton height={190} radius={16} />
      </div>
    )
  }
  return (
    <div className={styles.empty}>
      {reading === 'failed' ? (
        <SectionNotRead contents="الحجوزات" onRetry={onRetry} />
      ) : (
        <>
          <IconCircle icon={icon} color={color} />
          <h2>{title}</h2>
          <p>{hint}</p>
          <span className={styles.line} style={{ background: color }} />
        </>
      )}
    </div>
  )
}

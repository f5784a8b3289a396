import { liveRows } from '../backend/liveRows.ts'
import { type Row, text, whole } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A message that the administration has sent to everybody. */
export interface Broadcast {
  readonly id: string
  readonly title: string
  readonly body: string
  readonly target: string
  /** How many people it was sent to. */
  readonly sentCount: number
  readonly createdAt: Date | null
}

export const Broadcast = {
  fromJson: (row: Row): Broadcast => ({
    id: text(row.id),
    title: text(row.title),
    body: text(row.body),
    target: text(row.target, 'all'),
    sentCount: whole(row.sent_count),
    createdAt: parseDateTimeValue(row.created_at),
  }),

  /** True if it was sent within the last 24 hours, whatever the date. */
  isSentToday: ({ createdAt }: Broadcast, now: number): boolean =>
    createdAt !== null && +createdAt > now - 24 * 3_600_000,
}

/** For admins: all broadcasts, newest first. The list follows its table. */
export const broadcastHistoryCell = liveRows({
  table: 'notification_broadcasts',
  fromRow: Broadcast.fromJson,
  order: (one, other) => +(other.createdAt ?? 0) - +(one.createdAt ?? 0),
})

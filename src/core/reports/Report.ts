import { type Row, text, textOrNone } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** A user's report about another user or a house, and what the admins have done about it. */
export interface Report {
  readonly id: string
  readonly reporterName: string
  readonly targetId: string
  readonly targetName: string
  /** house, renter (an owner) or client. */
  readonly type: string
  readonly reason: string
  /** The reporter's own words. Most of them begin with the reason, which the form fills in. */
  readonly details: string
  readonly screenshotUrl: string | null
  /** pending, actioned or dismissed. */
  readonly status: string
  readonly action: string | null
  readonly createdAt: Date | null
}

export const Report = {
  fromJson: (row: Row): Report => ({
    id: text(row.id),
    reporterName: text(row.reporter_name),
    targetId: text(row.target_id),
    targetName: text(row.target_name),
    type: text(row.type, 'user'),
    reason: text(row.reason),
    details: text(row.details),
    screenshotUrl: textOrNone(row.screenshot_url),
    status: text(row.status, 'pending'),
    action: textOrNone(row.action),
    createdAt: parseDateTimeValue(row.created_at),
  }),
}

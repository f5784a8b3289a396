import { liveRows } from '../backend/liveRows.ts'
import { Report } from './Report.ts'

/** For admins: all reports, the newest first. */
export const reportsCell = liveRows({
  table: 'reports',
  fromRow: Report.fromJson,
  order: (one, other) => +(other.createdAt ?? 0) - +(one.createdAt ?? 0),
})

import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { isDuplicate } from '../backend/refusals.ts'
import { clientCell } from '../backend/session.ts'
import { tryTwice } from '../backend/tryTwice.ts'
import { log } from '../tools/log.ts'
import { parseDateTimeValue } from '../tools/values.ts'

/** The user or the house that a report is about. An owner is called "renter" here. */
export interface ReportTarget {
  readonly id: string
  readonly name: string
  readonly kind: 'house' | 'renter' | 'client'
}

export type ReportAction = 'dismiss' | 'warn' | 'freeze' | 'ban'

export interface NewReport {
  /** Made on the sender's phone, so that a report which is sent twice is stored once. */
  readonly id: string
  readonly reporter: { readonly id: string; readonly name: string }
  readonly target: ReportTarget
  readonly reason: string
  readonly details: string
  readonly screenshotUrl: string | null
}

const day = 24 * 60 * 60_000

/** Reads and writes the users' reports. */
export class SupabaseReportService {
  constructor(private readonly client: BackendClient) {}

  /** Stores a report. One that had already arrived counts as sent. */
  async submitReport({ id, reporter, target, reason, details, screenshotUrl }: NewReport): Promise<void> {
    const { error } = await this.client
      .from('reports')
      .insert({
        id,
        reporter_id: reporter.id,
        reporter_name: reporter.name || 'Anonymous',
        target_id: target.id,
        target_name: target.name,
        type: target.kind,
        reason,
        details: details || null,
        house_id: null,
        booking_id: null,
        screenshot_url: screenshotUrl,
        status: 'pending',
      })
      .select('id')
      .single()
    if (error && !isDuplicate(error)) throw error
    log(`SupabaseReportService: Report submitted - ${id}`)
  }

  /**
   * Stores an admin's decision on a report, and applies it to the reported account. `words` is the warning, or the
   * reason. Returns the id of that account; for a house it is the owner's.
   */
  decide(id: string, action: ReportAction, words?: string): Promise<string | undefined> {
    const decision = { p_report_id: id, p_action: action, p_text: words }
    return tryTwice(async () => {
      const { data, error } = await this.client.rpc('admin_decide_report', decision)
      if (error) throw error
      return data ?? undefined
    })
  }

  /** When this user last sent a report with a screenshot, if that was within a day. */
  async checkScreenshotCooldown(reporterId: string): Promise<Date | null> {
    const { data, error } = await this.client
      .from('reports')
      .select('created_at')
      .eq('reporter_id', reporterId)
      .not('screenshot_url', 'is', null)
      .gte('created_at', new Date(Date.now() - day).toISOString())
      .order('created_at', { ascending: false })
      .limit(1)
      .maybeSingle()
    if (error) throw error
    return parseDateTimeValue(data?.created_at)
  }
}

export const reportServiceCell = atom((get) => new SupabaseReportService(get(clientCell)))

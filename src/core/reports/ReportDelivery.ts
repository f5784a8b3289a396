import { failureAfter } from '../backend/failureText.ts'
import type { Store } from '../backend/session.ts'
import { currentUserCell } from '../people/AuthController.ts'
import { paymentServiceCell } from '../pictures/PaymentService.ts'
import { AppError } from '../tools/AppError.ts'
import { errorText } from '../tools/attempt.ts'
import { IdsOfWords } from '../tools/IdsOfWords.ts'
import { isUuid } from '../tools/isUuid.ts'
import { log } from '../tools/log.ts'
import { type ReportTarget, reportServiceCell } from './SupabaseReportService.ts'

export interface ReportText {
  /** One of the reasons on offer, or empty. */
  readonly reason: string
  readonly details: string
  readonly screenshot: Blob | undefined
}

/** The form in which the user waits until the report is sent. */
export interface OpenForm {
  /** Aborted when the user has closed the form. */
  readonly left: AbortSignal
  readonly onUploading: (isUploading: boolean) => void
}

/**
 * Sends a user's report about one target. It remembers what may have arrived, so that another try sends nothing twice.
 * A corrected text is a report of its own.
 */
export class ReportDelivery {
  private readonly ids = new IdsOfWords()
  private uploaded: { screenshot: Blob; address: string } | undefined

  constructor(
    private readonly store: Store,
    private readonly target: ReportTarget,
  ) {}

  /**
   * Returns true when the report is stored, and false when the user closed the form while the screenshot was being
   * uploaded: then nothing was sent. Raises errors with a text for the user.
   */
  async submit({ reason, details, screenshot }: ReportText, form: OpenForm): Promise<boolean> {
    const { store, target } = this
    const reporter = store.get(currentUserCell)
    if (!reporter || !isUuid(reporter.id) || !isUuid(target.id)) {
      throw new AppError('لا يمكن إرسال البلاغ — معرف المستخدم غير صالح')
    }
    const screenshotUrl = screenshot ? await this.uploadScreenshotOnce(screenshot, reporter.id, form) : null
    if (form.left.aborted) return false
    const words = details.trim()
    const report = { reason: reason || words, details: words, screenshotUrl }
    const id = this.ids.idOf(report.reason, words, screenshotUrl)
    try {
      await store.get(reportServiceCell).submitReport({ id, reporter, target, ...report })
      return true
    } catch (error) {
      const cause = errorText(error)
      log(`Report submission failed: ${cause}`)
      if (/Rate limit|1 screenshot per day/.test(cause)) {
        throw new AppError('تم تجاوز الحد: لقطة شاشة واحدة فقط في اليوم')
      }
      throw new AppError(failureAfter('فشل إرسال البلاغ: ', error))
    }
  }

  private async uploadScreenshotOnce(screenshot: Blob, userId: string, form: OpenForm): Promise<string | null> {
    if (this.uploaded?.screenshot === screenshot) return this.uploaded.address
    form.onUploading(true)
    try {
      const address = await this.store.get(paymentServiceCell).uploadReportScreenshot(screenshot, userId)
      this.uploaded = { screenshot, address }
      return address
    } catch (error) {
      log(`Failed to upload report screenshot: ${errorText(error)}`)
      if (form.left.aborted) return null
      throw new AppError('فشل رفع لقطة الشاشة — يرجى المحاولة مرة أخرى')
    } finally {
      form.onUploading(false)
    }
  }
}

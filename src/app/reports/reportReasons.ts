import type { ReportTarget } from '../../core/reports/SupabaseReportService.ts'

/** The reasons on offer for each kind of report. The admins read the same words. */
export const reportReasons: Readonly<Record<ReportTarget['kind'], readonly string[]>> = {
  renter: ['إعلان مزيف', 'صور مضللة', 'موقع خاطئ', 'سلوك غير مهني', 'احتيال في السعر', 'عدم الحضور', 'تحرش'],
  client: ['عدم الحضور', 'إتلاف الممتلكات', 'ضوضاء/إزعاج', 'تحرش', 'حجز مزيف', 'سلوك مشبوه'],
  house: ['إعلان مزيف', 'صور مضللة', 'موقع خاطئ', 'معلومات غير صحيحة', 'سعر مضلل', 'منزل غير متوفر'],
}

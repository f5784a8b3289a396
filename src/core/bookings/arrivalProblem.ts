import { dayText, todayText } from '../tools/days.ts'
import { Booking } from './Booking.ts'
import type { BookingStatus } from './BookingStatus.ts'

const problems: Readonly<Record<Exclude<BookingStatus, 'active'>, string>> = {
  pending: 'الحجز قيد الانتظار — لم يتم قبوله بعد من المالك',
  expired: 'انتهت صلاحية الحجز — لم يتم تأكيد الوصول في الوقت المحدد',
  refused: 'تم رفض الحجز — لا يمكن تأكيد الوصول',
  cancelled: 'تم إلغاء الحجز — لا يمكن تأكيد الوصول',
  completed: 'تم تسجيل الوصول مسبقاً — الحجز مكتمل بالفعل',
  checkedIn: 'تم تسجيل الوصول مسبقاً — الحجز مكتمل بالفعل',
}

/** Why the guest can't check in with this booking today; `undefined` when it is possible. */
export function arrivalProblem(booking: Booking, today = todayText()): string | undefined {
  const { status, checkIn } = booking
  const [firstDay, lastDay] = [dayText(checkIn), dayText(Booking.endOf(booking))]
  // After its last day the backend completes every stay by itself, so "completed" doesn't mean that the guest was
  // there.
  if (status === 'active' || (status === 'completed' && today > lastDay)) {
    if (today < firstDay) return `لم يبدأ الحجز بعد — الوصول في ${firstDay}`
    return today > lastDay ? `انتهت صلاحية الحجز — المغادرة كانت في ${lastDay}` : undefined
  }
  return problems[status]
}

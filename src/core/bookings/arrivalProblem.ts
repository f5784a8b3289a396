import { dayText, todayText } from '../tools/days.ts'
import type { Booking } from './Booking.ts'
import type { BookingStatus } from './BookingStatus.ts'

const problems: Readonly<Record<Exclude<BookingStatus, 'active'>, string>> = {
  pending: 'الحجز قيد الانتظار — لم يتم قبوله بعد من المستأجر',
  expired: 'انتهت صلاحية الحجز — لم يتم تسجيل الدخول في الوقت المحدد',
  refused: 'تم رفض الحجز — لا يمكن تأكيد الوصول',
  cancelled: 'تم إلغاء الحجز — لا يمكن تأكيد الوصول',
  completed: 'تم تسجيل الوصول مسبقاً — الحجز مكتمل بالفعل',
  checkedIn: 'تم تسجيل الوصول مسبقاً — الحجز مكتمل بالفعل',
}

/** Why nobody can arrive with this booking today; nothing when he can. */
export function arrivalProblem({ status, checkIn, checkOut }: Booking, today = todayText()): string | undefined {
  const [firstDay, lastDay] = [dayText(checkIn), dayText(checkOut)]
  // Once the last day is over the backend completes a stay by itself: that says nothing of an arrival.
  if (status === 'active' || (status === 'completed' && today > lastDay)) {
    if (today < firstDay) return `لم يبدأ الحجز بعد — تسجيل الدخول في ${firstDay}`
    return today > lastDay ? `انتهت صلاحية الحجز — تسجيل المغادرة كان في ${lastDay}` : undefined
  }
  return problems[status]
}

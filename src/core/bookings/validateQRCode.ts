import type { Store } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { isUuid } from '../tools/isUuid.ts'
import { log } from '../tools/log.ts'
import { arrivalProblem } from './arrivalProblem.ts'
import { BookingStatus } from './BookingStatus.ts'
import { unansweredCheckInCell } from './checkInBooking.ts'
import { QrCheckResult } from './QrCheckResult.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

const unknown = 'لم يتم العثور على الحجز — رمز QR غير مرتبط بأي حجز'
const notYours = 'هذا الحجز ليس لك — رمز QR مرتبط بحجز عميل آخر'

/** Whether the signed-in user can check in with the text of a scanned code. Raises when the backend was not reached. */
export async function validateQRCode(store: Store, text: string): Promise<QrCheckResult> {
  if (!text.startsWith('QR-')) return refuse('رمز QR غير صالح — الصيغة غير معروفة')
  // After the id comes the time at which the code was made.
  const id = text.split('-').slice(1, -1).join('-')
  if (!id) return refuse('رمز QR غير صالح — معرف الحجز مفقود')
  if (!isUuid(id)) return refuse(unknown)

  const service = store.get(bookingServiceCell)
  const booking = await service.getBookingById(id)
  if (!booking) return refuse((await service.bookingExists(id)) ? notYours : unknown)
  const userId = store.get(currentUserIdCell)
  if (userId !== booking.guestId && userId !== booking.ownerId) return refuse(notYours)

  const isOwnArrival = BookingStatus.hasArrived(booking.status) && store.get(unansweredCheckInCell) === booking.id
  const problem = arrivalProblem(isOwnArrival ? { ...booking, status: 'active' } : booking)
  return problem ? refuse(problem) : QrCheckResult.success(booking)
}

function refuse(error: string): QrCheckResult {
  log(`[QR] FAILED: ${error}`)
  return QrCheckResult.failure(error)
}

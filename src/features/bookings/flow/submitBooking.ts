import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { failureText } from '../../../core/backend/failureText.ts'
import type { Store } from '../../../core/backend/session.ts'
import type { Booking } from '../../../core/bookings/Booking.ts'
import { createBooking, PriceChangedError } from '../../../core/bookings/createBooking.ts'
import type { House } from '../../../core/houses/House.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { startOfDay } from '../../../core/tools/days.ts'
import { isUuid } from '../../../core/tools/isUuid.ts'
import { plainDigits } from '../../../core/tools/readNumbers.ts'
import type { BookingForm } from './BookingForm.ts'

interface Submission {
  readonly house: House
  readonly form: BookingForm
  /** As the guest has seen it. */
  readonly totalPrice: number
  /** Remembers under which id the request was sent. */
  readonly keepId: (id: string) => void
}

/** Sends the request and tells the guest how that ended. Answers the request once it is stored. */
export async function submitBooking(store: Store, submission: Submission): Promise<Booking | undefined> {
  const { house, form, totalPrice, keepId } = submission
  const { checkIn, checkOut } = form
  const guestId = store.get(currentUserIdCell)
  const missing = whatIsMissing(form) ?? whatForbids(guestId, house.ownerId)
  if (missing || !checkIn || !checkOut) {
    showErrorSnackBar(missing ?? noDates)
    return undefined
  }

  const id = form.id || crypto.randomUUID()
  if (!form.id) keepId(id)
  const request = {
    id,
    house,
    guestId,
    guestName: form.name.trim(),
    checkIn,
    checkOut,
    guestCount: form.guests,
    guestType: form.guestType,
    country: form.country,
    phone: plainDigits(form.phone.trim()),
    requests: form.requests.trim(),
    totalPrice,
  }
  try {
    const booking = await createBooking(store, request, keepId)
    if (booking) showSuccessSnackBar('تم إرسال الطلب! سيتم إشعارك عندما يقبله المستأجر.', 'var(--primary)')
    else showErrorSnackBar('هذا البيت محجوز بالفعل في التواريخ المختارة. يرجى اختيار تواريخ أخرى.')
    return booking
  } catch (error) {
    const isToldWhole = error instanceof PriceChangedError
    showErrorSnackBar(isToldWhole ? error.message : `فشل إرسال الحجز: ${failureText(error)}`)
    return undefined
  }
}

export const noDates = 'يرجى اختيار تواريخ تسجيل الدخول والمغادرة'

/** A form that was left open may name a day that has passed since. */
export const isStillAhead = ({ checkIn }: BookingForm, today = startOfDay(new Date())): boolean =>
  !!checkIn && checkIn >= today

function whatIsMissing(form: BookingForm): string | undefined {
  if (!form.name.trim()) return 'الاسم الكامل مطلوب'
  if (!form.phone.trim()) return 'رقم الهاتف مطلوب'
  if (!form.checkOut || !isStillAhead(form)) return noDates
  return form.guestType ? undefined : 'يرجى اختيار نوع العملاء'
}

function whatForbids(guestId: string, ownerId: string): string | undefined {
  if (!guestId) return 'يرجى تسجيل الدخول أولاً'
  if (guestId === ownerId) return 'لا يمكنك حجز منزلك الخاص'
  if (!ownerId) return 'لم يتم العثور على بيانات المستأجر'
  return isUuid(ownerId) ? undefined : 'بيانات المستأجر غير صالحة — يرجى إعادة تحميل الصفحة'
}

import { useStore } from 'jotai'
import { useEffect, useState } from 'react'
import { untilAnswered } from '../../core/backend/untilAnswered.ts'
import { Booking } from '../../core/bookings/Booking.ts'
import { bookingControllerCell } from '../../core/bookings/BookingController.ts'
import { hasTakenNight } from '../../core/bookings/hasTakenNight.ts'
import { bookingServiceCell } from '../../core/bookings/SupabaseBookingService.ts'
import { busyDaysControllerCell } from '../../core/houses/BusyDaysController.ts'
import { attempt } from '../../core/tools/attempt.ts'
import { useHouseReading } from '../houses/useHouseReading.ts'

/**
 * True when the days of a request were given to somebody else, or its house was deleted. The owner may also have
 * accepted this very request, and the phone doesn't know it yet. So the request is read again before the guest is told.
 */
export function useHasLostDays(booking: Booking, isTaken: (day: Date) => boolean): boolean {
  const store = useStore()
  const { id, houseId, status, checkIn } = booking
  const [house] = useHouseReading(houseId)
  const isOff = house === 'gone' || hasTakenNight(checkIn, Booking.endOf(booking), isTaken)
  const mayBeLost = status === 'pending' && isOff
  const [isCertain, setIsCertain] = useState(false)
  useEffect(() => {
    if (!mayBeLost) return
    const left = new AbortController()
    void attempt('[useHasLostDays] failed: ', async () => {
      const read = () => store.get(bookingServiceCell).getBookingById(id)
      const [present] = await Promise.all([
        untilAnswered(left.signal, read),
        // After the owner has taken an acceptance back, the known calendar still has the days of this very request.
        store.get(busyDaysControllerCell).loadHouse(houseId),
      ])
      if (present) store.get(bookingControllerCell).show(present)
      if (!left.signal.aborted) setIsCertain(present?.status === 'pending')
    })
    return () => {
      left.abort()
      setIsCertain(false)
    }
  }, [store, id, houseId, mayBeLost])
  return mayBeLost && isCertain
}

import { useStore } from 'jotai'
import { useEffect } from 'react'
import { sessionEndCell } from '../../core/backend/session.ts'
import { bookingControllerCell } from '../../core/bookings/BookingController.ts'
import { every } from '../../core/device/every.ts'
import { currentUserIdCell } from '../../core/people/AuthController.ts'
import { useIsVisible } from '../navigation/layerContext.ts'

/** Reads the bookings when the page is shown and, if a pause is given, again after each pause. */
export function useBookingRefresh(pause?: number): void {
  const store = useStore()
  const isVisible = useIsVisible()
  useEffect(() => {
    if (!isVisible) return
    const refresh = () => {
      const userId = store.get(currentUserIdCell)
      if (userId) void store.get(bookingControllerCell).refreshBookings(userId)
    }
    refresh()
    if (pause !== undefined) return every(pause, refresh, store.get(sessionEndCell))
  }, [store, isVisible, pause])
}

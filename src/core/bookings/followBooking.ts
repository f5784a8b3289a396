import { liveQuery } from '../backend/liveQuery.ts'
import { clientCell, type Store, sessionEndCell } from '../backend/session.ts'
import { bookingControllerCell } from './BookingController.ts'
import { bookingServiceCell } from './SupabaseBookingService.ts'

/** Shows each change of one booking as soon as the backend tells it. Returns what ends that. */
export function followBooking(store: Store, id: string): () => void {
  const { stop } = liveQuery({
    client: store.get(clientCell),
    table: 'bookings',
    filter: `id=eq.${id}`,
    read: () => store.get(bookingServiceCell).getBookingById(id),
    publish: (change) => {
      const { value } = change({ reading: 'awaited' })
      if (value) store.get(bookingControllerCell).show(value)
    },
    ended: store.get(sessionEndCell),
  })
  return stop
}

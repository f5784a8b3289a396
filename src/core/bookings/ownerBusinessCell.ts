import { atom } from 'jotai/vanilla'
import type { Known } from '../backend/Known.ts'
import { readAllRows } from '../backend/readAllRows.ts'
import { readFamily } from '../backend/readFamily.ts'
import { text, textOrNone } from '../backend/row.ts'
import { clientCell, type Store } from '../backend/session.ts'
import { chatRoomsCell } from '../chat/ChatController.ts'
import type { ChatRoom } from '../chat/ChatRoom.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { Booking } from './Booking.ts'
import { bookingsCell, leftBookingsCell } from './BookingController.ts'

export type BookingFigures = Pick<
  Booking,
  'id' | 'status' | 'totalPrice' | 'houseCountry' | 'checkIn' | 'checkOut' | 'createdAt'
>
export type RoomFigures = Pick<ChatRoom, 'id' | 'houseId'>

/** All bookings and questions that an owner's houses ever had. */
export interface OwnerBusiness {
  readonly bookings: readonly BookingFigures[]
  /** The chat rooms in which guests asked about the houses. */
  readonly rooms: readonly RoomFigures[]
}

/**
 * The app's own lists hold only open bookings and the newest rooms, so everything is read when the figures are shown.
 */
const readBusinessCell = readFamily('[owner statistics] not read: ', async (store, ownerId): Promise<OwnerBusiness> => {
  const [bookings, rooms] = await Promise.all([readBookings(store, ownerId), readRooms(store, ownerId)])
  return { bookings, rooms }
})

async function readBookings(store: Store, ownerId: string): Promise<BookingFigures[]> {
  const rows = await readAllRows((from, to) =>
    store
      .get(clientCell)
      .from('all_bookings')
      .select('id,status,total_price,house_country,check_in,check_out,created_at')
      .eq('owner_id', ownerId)
      .order('id')
      .range(from, to),
  )
  return rows.map(Booking.fromJson)
}

async function readRooms(store: Store, ownerId: string): Promise<RoomFigures[]> {
  const rows = await readAllRows((from, to) =>
    store.get(clientCell).from('chat_rooms').select('id,house_id').eq('owner_id', ownerId).order('id').range(from, to),
  )
  return rows.map((room) => ({ id: text(room.id), houseId: textOrNone(room.house_id) }))
}

const newest = <T extends { readonly id: string }>(read: readonly T[], held: readonly T[]): T[] => [
  ...new Map([...read, ...held].map((record) => [record.id, record])).values(),
]

/**
 * The signed-in owner's business as it was last read, with all newer bookings and rooms that the app knows of. Setting
 * the cell reads it again.
 */
export const ownerBusinessCell = atom(
  (get): Known<OwnerBusiness> => {
    const ownerId = get(currentUserIdCell)
    const { value, reading } = get(readBusinessCell(ownerId))
    if (!value) return { reading }
    const isOwn = (record: { readonly ownerId: string }) => record.ownerId === ownerId
    const bookings = [...get(leftBookingsCell).values(), ...get(bookingsCell)].filter(isOwn)
    const rooms = get(chatRoomsCell).filter(isOwn)
    return { value: { bookings: newest(value.bookings, bookings), rooms: newest(value.rooms, rooms) }, reading }
  },
  (get, set) => set(readBusinessCell(get(currentUserIdCell))),
)

import { currentUserCell } from '../state/AuthController.ts'
import { bookingControllerCell } from '../state/BookingController.ts'
import { chatControllerCell } from '../state/ChatController.ts'
import { houseControllerCell } from '../state/HouseController.ts'
import { planControllerCell } from '../state/PlanController.ts'
import { type Store, sessionEndCell } from '../state/session.ts'
import { ownerRefreshTickCell } from './refreshOwnerData.ts'

/** What an owner's pull on his home brings up to date: his plan, and all that he sees there. */
export async function refreshOwnerDashboard(store: Store): Promise<void> {
  const user = store.get(currentUserCell)
  if (!user) return
  await store.get(planControllerCell).loadRenterPlansFromDB()
  await Promise.all([
    store.get(planControllerCell).refreshFromDB(user.id),
    store.get(bookingControllerCell).refreshBookings(user.id),
    store.get(houseControllerCell).refreshRenterHouses({ force: true }),
    store.get(chatControllerCell).reloadRooms(user.id),
  ])
  if (!store.get(sessionEndCell).aborted) store.set(ownerRefreshTickCell, (tick) => tick + 1)
}

import type { PageParameters } from '../../../app/navigation/PageTable.ts'
import type { ChatRow } from './chatRowsCell.ts'

/** What the conversation of a row is opened with. */
export const chatPageOf = ({ room, iAmGuest, otherId, otherName }: ChatRow): PageParameters['chat'] => ({
  otherUserName: otherName,
  ownerId: room.ownerId,
  guestId: otherId,
  viewerIsOwner: !iAmGuest,
  roomId: room.id,
  ...(room.houseId && { houseId: room.houseId }),
  ...(room.houseTitle && { houseTitle: room.houseTitle }),
})

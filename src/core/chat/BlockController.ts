import { atom } from 'jotai/vanilla'
import { atomFamily } from 'jotai-family'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { currentUserIdCell } from '../people/AuthController.ts'
import { attempt } from '../tools/attempt.ts'
import { type BlockStatus, blockServiceCell, type SupabaseBlockService } from './SupabaseBlockService.ts'

const statusesCell = atom<ReadonlyMap<string, BlockStatus>>(new Map())
const neither: BlockStatus = { iBlockedThem: false, theyBlockedMe: false }

/** Whether the signed-in user and another one have blocked each other, as far as it has been read. */
export const blockStatusCell = atomFamily((otherId: string) =>
  atom((get): BlockStatus => get(statusesCell).get(otherId) ?? neither),
)

export class BlockController {
  constructor(
    private readonly store: Store,
    private readonly service: SupabaseBlockService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the status again. A failure keeps the old one. */
  async refresh(otherId: string): Promise<BlockStatus> {
    const userId = this.store.get(currentUserIdCell)
    const status = await attempt('[SupabaseBlockService.checkBlockStatus] Error: ', () =>
      this.service.checkBlockStatus(userId, otherId),
    )
    if (status) this.publish(otherId, status)
    return this.store.get(blockStatusCell(otherId))
  }

  /** Blocks the other user, or unblocks them. Raises when nothing has changed. */
  async setBlocked(otherId: string, iBlockedThem: boolean): Promise<void> {
    const userId = this.store.get(currentUserIdCell)
    if (iBlockedThem) await this.service.blockUser(userId, otherId)
    else await this.service.unblockUser(userId, otherId)
    this.publish(otherId, { ...this.store.get(blockStatusCell(otherId)), iBlockedThem })
  }

  private publish(otherId: string, status: BlockStatus): void {
    if (!this.ended.aborted) this.store.set(statusesCell, (known) => new Map(known).set(otherId, status))
  }
}

export const blockControllerCell = atom(
  (get) => new BlockController(get(storeCell), get(blockServiceCell), get(sessionEndCell)),
)

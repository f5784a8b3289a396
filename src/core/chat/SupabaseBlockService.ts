import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { isDuplicate } from '../backend/refusals.ts'
import { clientCell } from '../backend/session.ts'

/** Which of two people has blocked the other. */
export interface BlockStatus {
  readonly iBlockedThem: boolean
  readonly theyBlockedMe: boolean
}

export class SupabaseBlockService {
  constructor(private readonly client: BackendClient) {}

  async checkBlockStatus(userId: string, otherId: string): Promise<BlockStatus> {
    const { data, error } = await this.client
      .from('user_blocks')
      .select('blocker_id')
      .or(`and(blocker_id.eq.${userId},blocked_id.eq.${otherId}),and(blocker_id.eq.${otherId},blocked_id.eq.${userId})`)
    if (error) throw error
    const hasBlocked = (id: string) => data.some(({ blocker_id }) => blocker_id === id)
    return { iBlockedThem: hasBlocked(userId), theyBlockedMe: hasBlocked(otherId) }
  }

  async blockUser(blockerId: string, blockedId: string): Promise<void> {
    const { error } = await this.client.from('user_blocks').insert({ blocker_id: blockerId, blocked_id: blockedId })
    if (error && !isDuplicate(error)) throw error
  }

  async unblockUser(blockerId: string, blockedId: string): Promise<void> {
    const { error } = await this.client
      .from('user_blocks')
      .delete()
      .match({ blocker_id: blockerId, blocked_id: blockedId })
    if (error) throw error
  }
}

export const blockServiceCell = atom((get) => new SupabaseBlockService(get(clientCell)))

import type { SupportChat } from '../../../core/support/SupportChat.ts'
import { isFoundIn } from '../../../core/tools/foldText.ts'

export interface InboxChoice {
  readonly filter: 'all' | 'open' | 'closed'
  readonly query: string
}

/** The conversations that an admin wants to see, by their state, and by a name or a word of the last message. */
export function inboxRows(chats: readonly SupportChat[], { filter, query }: InboxChoice): readonly SupportChat[] {
  return chats.filter(
    ({ isOpen, userName, lastMessage }) =>
      (filter === 'all' || isOpen === (filter === 'open')) && isFoundIn(query, userName, lastMessage),
  )
}

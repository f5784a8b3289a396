import { useAtomValue, useStore } from 'jotai'
import { type RefObject, useEffect } from 'react'
import ChatIcon from '~icons/ic/round-chat-bubble-outline'
import { supportMessagesCell, supportOutboxCell } from '../../../core/support/supportCells.ts'
import { SupportBubble } from '../support/SupportBubble.tsx'
import { SupportPicture } from '../support/SupportPicture.tsx'
import { ThreadNotRead } from '../support/ThreadNotRead.tsx'
import { unsendMessage } from '../support/unsendMessage.tsx'
import { Thread, ThreadLoading, ThreadNotice } from '../Thread.tsx'
import styles from './AdminSupportThread.module.css'

interface AdminSupportThreadProps {
  chatId: string
  scroller: RefObject<HTMLDivElement | null>
}

export function AdminSupportThread({ chatId, scroller }: AdminSupportThreadProps) {
  const store = useStore()
  const { value: messages, reading } = useAtomValue(supportMessagesCell(chatId))
  const outbox = useAtomValue(supportOutboxCell(chatId))
  const { waiting } = useAtomValue(outbox.stateCell)
  useEffect(() => {
    if (messages) outbox.dropArrived((id) => messages.some((message) => message.id === id))
  }, [outbox, messages])

  const unsent = waiting.filter(({ id }) => !messages?.some((message) => message.id === id))
  const count = (messages?.length ?? 0) + unsent.length
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to the end at each new message
  useEffect(() => {
    scroller.current?.scrollTo({ top: 0, behavior: 'smooth' })
  }, [scroller, count])

  if (!count) {
    if (messages) return <ThreadNotice icon={ChatIcon} title="لا توجد رسائل بعد" />
    return reading === 'failed' ? <ThreadNotRead chatId={chatId} /> : <ThreadLoading />
  }
  return (
    <Thread ref={scroller}>
      {messages?.map((message) => (
        <SupportBubble
          key={message.id}
          isSupport={message.isAdmin}
          isOurs={message.isAdmin}
          color={message.isAdmin ? 'var(--gold)' : 'var(--primary)'}
          time={message.createdAt}
          onLongPress={message.isAdmin ? () => void unsendMessage(store, message.id) : undefined}
        >
          {message.isImage ? <SupportPicture address={message.text} /> : <Words text={message.text} />}
        </SupportBubble>
      ))}
      {unsent.map(({ id, text }) => (
        <SupportBubble key={id} isSupport isOurs={false} color="var(--gold)">
          <Words text={text} />
        </SupportBubble>
      ))}
    </Thread>
  )
}

const Words = ({ text }: { text: string }) => (
  <p className={styles.words} dir="auto">
    {text}
  </p>
)

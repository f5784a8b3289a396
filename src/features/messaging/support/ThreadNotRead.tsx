import { useSetAtom } from 'jotai'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { supportMessagesCell } from '../../../core/support/supportCells.ts'
import { notReadText } from '../notReadText.ts'
import { Thread } from '../Thread.tsx'

/** In the place of messages that could not be read. */
export function ThreadNotRead({ chatId }: { chatId: string }) {
  const readAgain = useSetAtom(supportMessagesCell(chatId))
  return (
    <Thread>
      <SectionNotRead text={notReadText} onRetry={() => void readAgain()} />
    </Thread>
  )
}

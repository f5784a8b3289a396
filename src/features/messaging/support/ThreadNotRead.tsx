import { useSetAtom } from 'jotai'
import { SectionNotRead } from '../../../app/widgets/SectionNotRead.tsx'
import { supportMessagesCell } from '../../../core/support/supportCells.ts'
import { notReadText } from '../notReadText.ts'
import { ThreadMiddle } from '../Thread.tsx'

/** In the place of messages that could not be read. */
export function ThreadNotRead({ chatId }: { chatId: string }) {
  const readAgain = useSetAtom(supportMessagesCell(chatId))
  return (
    <ThreadMiddle>
      <SectionNotRead text={notReadText} onRetry={() => void readAgain()} />
    </ThreadMiddle>
  )
}

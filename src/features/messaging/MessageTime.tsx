import { useAtomValue } from 'jotai'
import { todayCell } from '../../core/device/todayCell.ts'
import { nightsBetween } from '../../core/tools/days.ts'

interface MessageTimeProps {
  time: Date
  className?: string
}

/** When a message was written: "9:05", "أمس 9:05", "31/1 9:05", and in another year "31/12/2026 9:05". */
export function MessageTime({ time, className }: MessageTimeProps) {
  const today = useAtomValue(todayCell)
  const clock = `${time.getHours()}:${String(time.getMinutes()).padStart(2, '0')}`
  const daysAgo = nightsBetween(time, today)
  if (daysAgo === 1) {
    return (
      <bdi className={className} dir="rtl">
        أمس {clock}
      </bdi>
    )
  }
  const year = time.getFullYear() === today.getFullYear() ? '' : `/${time.getFullYear()}`
  return (
    <bdi className={className} dir="ltr">
      {daysAgo > 1 && (
        // With a narrow space "3/1 1:32" would look like "3/11:32".
        <>
          {time.getDate()}/{time.getMonth() + 1}
          {year}&ensp;
        </>
      )}
      {clock}
    </bdi>
  )
}

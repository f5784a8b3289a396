import { useAtomValue, useStore } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import { useIsVisible } from '../../../app/navigation/layerContext.ts'
import { sessionEndCell } from '../../../core/backend/session.ts'
import { every } from '../../../core/device/every.ts'
import { currentUserCell } from '../../../core/people/AuthController.ts'
import { supportChatServiceCell } from '../../../core/support/SupabaseSupportChatService.ts'
import { SupportLimits } from '../../../core/support/SupportLimits.ts'

const refreshEvery = 30_000

/** The seconds until the user may write again, and send a picture. Admins always may. */
export function useSupportLimits() {
  const store = useStore()
  const user = useAtomValue(currentUserCell)
  const userId = user && user.role !== 'admin' ? user.id : ''
  const [limits, setLimits] = useState<SupportLimits>(SupportLimits.none)
  const [now, setNow] = useState(Date.now)
  const isVisible = useIsVisible()

  const refresh = useCallback(async () => {
    const read = userId ? await store.get(supportChatServiceCell).checkRateLimit(userId) : undefined
    if (read) {
      setNow(Date.now())
      setLimits(read)
    }
    return read
  }, [store, userId])

  useEffect(() => {
    if (!isVisible) return
    void refresh()
    return every(refreshEvery, () => void refresh(), store.get(sessionEndCell))
  }, [store, refresh, isVisible])

  const left = (moment: number) => Math.max(0, Math.ceil((moment - now) / 1000))
  const isWaiting = isVisible && Math.max(limits.textAt, limits.imageAt) > now
  useEffect(() => {
    if (!isWaiting) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isWaiting])

  return { textWait: left(limits.textAt), imageWait: left(limits.imageAt), refresh }
}

import { attempt } from '../tools/attempt.ts'

/** A phone that falls asleep ends what is being fetched. Returns what lets it sleep again. */
export function keepScreenOn(): () => void {
  let isWanted = true
  let lock: WakeLockSentinel | undefined
  const hold = async () => {
    if (document.hidden || !('wakeLock' in navigator)) return
    const held = await attempt('[keepScreenOn] refused: ', () => navigator.wakeLock.request('screen'))
    if (isWanted) lock = held
    else void held?.release()
  }
  void hold()
  // The phone takes it back whenever the app is not seen.
  document.addEventListener('visibilitychange', hold)
  return () => {
    isWanted = false
    document.removeEventListener('visibilitychange', hold)
    void lock?.release()
  }
}

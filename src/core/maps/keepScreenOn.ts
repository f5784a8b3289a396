import { attempt } from '../tools/attempt.ts'

/** Keeps the screen on, since a phone that falls asleep interrupts downloads. Returns the function that ends this. */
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
  // The phone drops this lock whenever the app is not visible.
  document.addEventListener('visibilitychange', hold)
  return () => {
    isWanted = false
    document.removeEventListener('visibilitychange', hold)
    void lock?.release()
  }
}

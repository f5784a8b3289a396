import { useAtomValue } from 'jotai'
import { useEffect, useLayoutEffect, useRef } from 'react'
import DoneIcon from '~icons/ic/round-check-circle-outline'
import ErrorIcon from '~icons/ic/round-error-outline'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { isolateFrench } from '../../core/tools/direction.ts'
import { UserText } from '../widgets/UserText.tsx'
import { lowestFreePlace } from './lowestFreePlace.ts'
import styles from './SnackBarHost.module.css'
import { dismissSnackBar, snackBarCell } from './snackBars.ts'

const shownFor = 4000
/**
 * How often a message checks whether it has to make room, such as for a card that has opened or for the phone's
 * keyboard.
 */
const looksEvery = 200

/** Shows the present message. It lies outside the pages, so that a message stays when the page that sent it closes. */
export function SnackBarHost() {
  const bar = useAtomValue(snackBarCell, { store: deviceStore })
  const room = useRef<HTMLDivElement>(null)
  const id = bar?.id

  useEffect(() => {
    if (id === undefined) return
    let timer: ReturnType<typeof setTimeout> | undefined
    // If the user is in another app when the message comes, it waits for him.
    const begin = () => {
      if (!document.hidden) timer ??= setTimeout(() => dismissSnackBar(id), shownFor)
    }
    begin()
    document.addEventListener('visibilitychange', begin)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', begin)
    }
  }, [id])

  useLayoutEffect(() => {
    if (id === undefined) return
    let lift: number | undefined
    function place(): void {
      const shown = room.current?.firstElementChild
      if (!room.current || !(shown instanceof HTMLElement)) return
      lift = lowestFreePlace(room.current.getBoundingClientRect(), shown.offsetHeight, lift)
      shown.style.marginBottom = `${lift}px`
    }
    place()
    const timer = setInterval(place, looksEvery)
    return () => clearInterval(timer)
  }, [id])

  const Icon = bar?.isError ? ErrorIcon : DoneIcon
  return (
    <div ref={room} className={styles.room} dir="rtl" role="status">
      {bar && (
        <button
          key={bar.id}
          type="button"
          className={styles.bar}
          // The message is read out and disappears by itself, so the keyboard's focus stays with the page.
          tabIndex={-1}
          onClick={() => dismissSnackBar(bar.id)}
        >
          <Icon width={20} height={20} style={{ color: bar.iconColor }} />
          <UserText text={isolateFrench(bar.message)} />
        </button>
      )}
    </div>
  )
}

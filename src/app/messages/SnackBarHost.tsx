import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import DoneIcon from '~icons/ic/round-check-circle-outline'
import ErrorIcon from '~icons/ic/round-error-outline'
import { deviceStore } from '../../core/device/deviceStore.ts'
import styles from './SnackBarHost.module.css'
import { dismissSnackBar, snackBarsCell } from './snackBars.ts'

const shownFor = 4000

/** Stands outside of the pages, so that a message outlives the page that sent it. */
export function SnackBarHost() {
  const [bar] = useAtomValue(snackBarsCell, { store: deviceStore })
  const id = bar?.id

  useEffect(() => {
    if (id === undefined) return
    const timer = setTimeout(() => dismissSnackBar(id), shownFor)
    return () => clearTimeout(timer)
  }, [id])

  const Icon = bar?.isError ? ErrorIcon : DoneIcon
  return (
    <div className={styles.host} dir="rtl" role="status">
      {bar && (
        <button key={bar.id} type="button" className={styles.bar} onClick={() => dismissSnackBar(bar.id)}>
          <Icon width={20} height={20} style={{ color: bar.iconColor }} />
          <span>{bar.message}</span>
        </button>
      )}
    </div>
  )
}

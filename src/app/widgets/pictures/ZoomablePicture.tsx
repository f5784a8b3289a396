import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import { useRetry } from '../../useRetry.ts'
import styles from './ZoomablePicture.module.css'
import { zoomByTouch } from './zoomByTouch.ts'

interface ZoomablePictureProps {
  address: string
  /** Read out by screen readers. */
  label: string
  /** Shown in the middle until the picture has loaded. */
  loading: ReactNode
  /** Shown there if the picture can't be loaded. */
  failed: ReactNode
  onTap?: () => void
  /** Called after a quick pull downwards, which closes a viewer. */
  onFlingDown?: () => void
}

/**
 * A picture that fills the space around it. The user zooms it with two fingers or a double tap, and then moves it with
 * one. In a pager that scrolls by itself, a swipe on a whole picture leads to the next one.
 */
export function ZoomablePicture(props: ZoomablePictureProps) {
  const { address, label, loading, failed, onTap, onFlingDown } = props
  const frame = useRef<HTMLDivElement>(null)
  const picture = useRef<HTMLImageElement>(null)
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  const tap = useEffectEvent(() => onTap?.())
  const flingDown = useEffectEvent(() => onFlingDown?.())

  useEffect(() => {
    if (!frame.current || !picture.current) return
    return zoomByTouch(frame.current, picture.current, { onTap: () => tap(), onFlingDown: () => flingDown() })
  }, [])

  useRetry(state === 'failed', () => {
    if (!picture.current) return
    setState('loading')
    picture.current.src = resolveStorageUrl(address)
  })

  return (
    <div ref={frame} className={styles.frame}>
      <img
        ref={picture}
        className={styles.picture}
        data-state={state}
        src={resolveStorageUrl(address)}
        alt={label}
        decoding="async"
        draggable={false}
        onLoad={() => setState('shown')}
        onError={() => setState('failed')}
      />
      {state === 'loading' && <div className={styles.notice}>{loading}</div>}
      {state === 'failed' && <div className={styles.notice}>{failed}</div>}
    </div>
  )
}

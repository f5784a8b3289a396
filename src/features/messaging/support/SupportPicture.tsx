import { useState } from 'react'
import BrokenImageIcon from '~icons/ic/round-broken-image'
import { openPage } from '../../../app/navigation/openPages.ts'
import { useRetry } from '../../../app/useRetry.ts'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import styles from './SupportPicture.module.css'

/** A picture within a conversation. A tap shows it as large as the screen. */
export function SupportPicture({ address }: { address: string }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  useRetry(state === 'failed', () => setState('loading'))

  return (
    <button
      type="button"
      className={styles.picture}
      data-state={state}
      aria-label="الصورة"
      onClick={() => void openPage('imageViewer', { imageUrl: address })}
    >
      {state === 'loading' && <ProgressRing size={24} />}
      {state === 'failed' ? (
        <>
          <BrokenImageIcon width={24} height={24} />
          فشل تحميل الصورة
        </>
      ) : (
        <img
          src={resolveStorageUrl(address)}
          alt=""
          draggable={false}
          onLoad={() => setState('shown')}
          onError={() => setState('failed')}
        />
      )}
    </button>
  )
}

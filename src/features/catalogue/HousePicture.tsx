import { useState } from 'react'
import ApartmentIcon from '~icons/ic/round-apartment'
import { resolveStorageUrl } from '../../core/pictures/resolveStorageUrl.ts'
import styles from './HousePicture.module.css'

/** Pictures that this phone has shown: scrolled back to, they stand there at once. */
const shownBefore = new Set<string>()

/** The cover of a listing. Its place is there before it comes, with a building where there is none. */
export function HousePicture({ address }: { address: string | null }) {
  if (!address) return <Placeholder />
  return <Photo key={address} address={resolveStorageUrl(address)} />
}

const Placeholder = () => (
  <span className={styles.placeholder}>
    <ApartmentIcon width={64} height={64} />
  </span>
)

function Photo({ address }: { address: string }) {
  const [state, setState] = useState(() => (shownBefore.has(address) ? 'shown' : 'loading'))
  return (
    <>
      <Placeholder />
      {state !== 'failed' && (
        <img
          className={styles.photo}
          data-state={state}
          src={address}
          alt=""
          decoding="async"
          draggable={false}
          onLoad={() => {
            shownBefore.add(address)
            setState('shown')
          }}
          onError={() => setState('failed')}
        />
      )}
    </>
  )
}

import { useState } from 'react'
import ApartmentIcon from '~icons/ic/round-apartment'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import { useRetry } from '../../useRetry.ts'
import styles from './HousePicture.module.css'

/** The cover of a listing. Until it has loaded, and where there is none, a building is shown. */
export function HousePicture({ address }: { address: string | null }) {
  if (!address) return <Placeholder />
  return <Photo key={address} address={resolveStorageUrl(address)} />
}

const Placeholder = () => (
  <span className={styles.placeholder}>
    <ApartmentIcon width={64} height={64} />
  </span>
)

/**
 * The photo appears without a fade: while the list is scrolled, each fade would need a layer of its own on the graphics
 * chip.
 */
function Photo({ address }: { address: string }) {
  const [hasFailed, setHasFailed] = useState(false)
  useRetry(hasFailed, () => setHasFailed(false))
  return (
    <>
      <Placeholder />
      {!hasFailed && (
        <img
          className={styles.photo}
          src={address}
          alt=""
          decoding="async"
          draggable={false}
          onError={() => setHasFailed(true)}
        />
      )}
    </>
  )
}

import { useState } from 'react'
import ApartmentIcon from '~icons/ic/round-apartment'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import styles from './HousePicture.module.css'
import { useFailedPicture } from './useFailedPicture.ts'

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

/** It comes without a fade: each would take a layer of its own from the graphics chip while the list is scrolled. */
function Photo({ address }: { address: string }) {
  const [hasFailed, setHasFailed] = useState(false)
  useFailedPicture(hasFailed, () => setHasFailed(false))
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

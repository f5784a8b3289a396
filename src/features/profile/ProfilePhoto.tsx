import { useStore } from 'jotai'
import { useState } from 'react'
import CameraIcon from '~icons/ic/round-camera-alt'
import PersonIcon from '~icons/ic/round-person'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import type { AppUser } from '../../core/people/AppUser.ts'
import { resolveStorageUrl } from '../../core/pictures/resolveStorageUrl.ts'
import { changePhoto } from './changePhoto.ts'
import styles from './ProfilePhoto.module.css'

/** The user's photo. A tap chooses another one. */
export function ProfilePhoto({ user }: { user: AppUser | null }) {
  const store = useStore()
  const [isUploading, setIsUploading] = useState(false)
  const [brokenUrl, setBrokenUrl] = useState('')
  const url = user?.photoUrl ?? ''

  return (
    <button
      type="button"
      className={styles.photo}
      aria-label="تغيير الصورة الشخصية"
      aria-busy={isUploading}
      disabled={isUploading}
      onClick={() => void changePhoto(store, setIsUploading)}
    >
      <span className={styles.picture}>
        {url && url !== brokenUrl ? (
          <img src={resolveStorageUrl(url)} alt="" draggable={false} onError={() => setBrokenUrl(url)} />
        ) : (
          <PersonIcon width={32} height={32} />
        )}
      </span>
      <span className={styles.badge}>
        {isUploading ? <ProgressRing size={14} /> : <CameraIcon width={14} height={14} />}
      </span>
    </button>
  )
}

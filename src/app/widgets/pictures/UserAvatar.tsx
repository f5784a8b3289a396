import { useState } from 'react'
import type { AppUser } from '../../../core/people/AppUser.ts'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import { ProgressRing } from '../ProgressRing.tsx'
import styles from './UserAvatar.module.css'

interface UserAvatarProps {
  user: Pick<AppUser, 'name' | 'photoUrl'> | null | undefined
  radius: number
  /** Tints the background, the initial, and the ring of a picture that is still loading. */
  color: string
  onTap?: () => void
}

/** The round picture of a user, or the initial of the user's name. */
export function UserAvatar({ user, radius, color, onTap }: UserAvatarProps) {
  const name = user?.name.trim() ?? ''
  const initial = [...name][0]?.toUpperCase() ?? '?'
  const size = 2 * radius
  const look = { '--tint': color, width: size, height: size, fontSize: 0.9 * radius }
  const picture = user?.photoUrl ? (
    <Photo key={user.photoUrl} address={resolveStorageUrl(user.photoUrl)} initial={initial} size={size} />
  ) : (
    <Initial>{initial}</Initial>
  )

  return onTap ? (
    <button type="button" className={styles.avatar} style={look} aria-label={name || 'الملف الشخصي'} onClick={onTap}>
      {picture}
    </button>
  ) : (
    <span className={styles.avatar} style={look}>
      {picture}
    </span>
  )
}

const Initial = ({ children }: { children: string }) => <span aria-hidden>{children}</span>

function Photo({ address, initial, size }: { address: string; initial: string; size: number }) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  if (state === 'failed') return <Initial>{initial}</Initial>
  return (
    <>
      {state === 'loading' && (
        <span className={styles.loading}>
          <ProgressRing size={size / 2} stroke={1.5} />
        </span>
      )}
      <img
        className={styles.photo}
        data-shown={state === 'shown'}
        src={address}
        alt=""
        width={size}
        height={size}
        loading="lazy"
        decoding="async"
        draggable={false}
        onLoad={() => setState('shown')}
        onError={() => setState('failed')}
      />
    </>
  )
}

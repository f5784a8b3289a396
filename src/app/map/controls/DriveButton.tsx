import CompassIcon from '~icons/ic/round-explore'
import DrivingIcon from '~icons/ic/round-navigation'
import type { GeoPoint } from '../../../core/maps/GeoPoint.ts'
import type { UserOnMap } from '../user/useUserOnMap.ts'
import styles from './controls.module.css'
import { MapButton } from './MapButton.tsx'
import { onceMeant } from './onceMeant.ts'

interface DriveButtonProps {
  user: UserOnMap
  /** Where the camera goes when the drive is over. Without a place it goes to the user. */
  home: () => GeoPoint | undefined
}

/** Lets the camera follow the user, until the next tap. */
export const DriveButton = ({ user, home }: DriveButtonProps) => (
  <>
    <MapButton
      icon={user.isFollowing ? DrivingIcon : CompassIcon}
      label="وضع القيادة"
      isOn={user.isFollowing}
      onTap={() => onceMeant(() => (user.isFollowing ? user.unfollow(home()) : user.follow()))}
    />
    {user.isFollowing && <span className={styles.mode}>قيادة</span>}
  </>
)

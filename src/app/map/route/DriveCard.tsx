import CloseIcon from '~icons/ic/round-close'
import CarIcon from '~icons/ic/round-directions-car'
import FollowIcon from '~icons/ic/round-my-location'
import DrivingIcon from '~icons/ic/round-navigation'
import DistanceIcon from '~icons/ic/round-straighten'
import { ProgressRing } from '../../widgets/ProgressRing.tsx'
import { UserText } from '../../widgets/UserText.tsx'
import { onceMeant } from '../controls/onceMeant.ts'
import styles from './DriveCard.module.css'
import { distanceText, type Route } from './Route.ts'

interface DriveCardProps {
  route: Route
  isFollowing: boolean
  /** The phone's position is still being looked for, so the camera can't follow it yet. */
  isLocating: boolean
  onFollow: () => void
  onClose: () => void
}

/** The card of a route: where it leads, how far it is, and the button that lets the camera follow. */
export function DriveCard({ route, isFollowing, isLocating, onFollow, onClose }: DriveCardProps) {
  const Icon = isFollowing ? DrivingIcon : FollowIcon
  const isWaiting = isLocating && !isFollowing
  return (
    <section className={styles.card} aria-label="القيادة إلى">
      <span className={styles.car}>
        <CarIcon width={24} height={24} />
      </span>
      <div className={styles.words}>
        <small>القيادة إلى</small>
        <UserText as="h2" className={styles.title} lines={2} text={route.to.title} />
        <p className={styles.distance} data-straight={route.isStraight}>
          <DistanceIcon width={14} height={14} />
          {distanceText(route.distanceMeters)}
          {route.isStraight && ' (خط مباشر)'}
        </p>
      </div>
      <button
        type="button"
        className={styles.follow}
        aria-label="وضع القيادة"
        aria-pressed={isFollowing}
        aria-busy={isWaiting}
        onClick={() => !isWaiting && onceMeant(onFollow)}
      >
        {isWaiting ? <ProgressRing size={18} /> : <Icon width={22} height={22} />}
      </button>
      <button type="button" className={styles.close} aria-label="إنهاء الطريق" onClick={() => onceMeant(onClose)}>
        <CloseIcon width={22} height={22} />
      </button>
    </section>
  )
}

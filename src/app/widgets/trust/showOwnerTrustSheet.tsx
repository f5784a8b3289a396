import type { AppUser } from '../../../core/people/AppUser.ts'
import { openSheet } from '../../navigation/openSheet.ts'
import { BottomSheet } from '../BottomSheet.tsx'
import { UserAvatar } from '../pictures/UserAvatar.tsx'
import { UserText } from '../UserText.tsx'
import { ReliabilityPanel } from './ReliabilityPanel.tsx'
import styles from './showOwnerTrustSheet.module.css'
import { TrustBadge } from './TrustBadge.tsx'

/** Shows how reliable a user is, and why. */
export function showOwnerTrustSheet(user: AppUser): void {
  void openSheet(() => (
    <BottomSheet accentColor="var(--gold)">
      <div className={styles.person}>
        <UserAvatar user={user} radius={24} color="var(--gold)" />
        <div className={styles.texts}>
          <UserText as="h2" className={styles.name} text={user.name} />
          <TrustBadge user={user} />
        </div>
      </div>
      <ReliabilityPanel user={user} />
    </BottomSheet>
  ))
}

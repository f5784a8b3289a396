import { useState } from 'react'
import DownloadIcon from '~icons/ic/round-download'
import UpdateIcon from '~icons/ic/round-system-update'
import { useBackStep } from '../navigation/layerContext.ts'
import { openDialog } from '../navigation/openSheet.ts'
import { ProgressRing } from '../widgets/ProgressRing.tsx'
import { UserLines } from '../widgets/UserText.tsx'
import { appUpdate } from './appUpdate.ts'
import styles from './ForceUpdateDialog.module.css'

/** Blocks an app that is too old: the user can only update it. */
export function openForceUpdateDialog(message: string): void {
  void openDialog(() => <ForceUpdateDialog message={message} />, { closesOutside: false })
}

function ForceUpdateDialog({ message }: { message: string }) {
  const [isComing, setIsComing] = useState(false)
  // The back gesture must not close it either.
  useBackStep(() => true)

  async function update(): Promise<void> {
    setIsComing(true)
    await appUpdate.fetchNewest()
    setIsComing(false)
  }

  return (
    <div className={styles.dialog}>
      <span className={styles.icon}>
        <UpdateIcon width={26} height={26} />
      </span>
      <h2 className={styles.title}>تحديث مطلوب</h2>
      <p className={styles.message}>
        <UserLines text={message} />
      </p>
      <button type="button" className={styles.button} disabled={isComing} onClick={() => void update()}>
        {isComing ? <ProgressRing size={16} /> : <DownloadIcon width={16} height={16} />}
        تحديث الآن
      </button>
    </div>
  )
}

import BackIcon from '~icons/ic/round-arrow-forward'
import { useClose } from '../../app/navigation/layerContext.ts'
import { UserText } from '../../app/widgets/UserText.tsx'
import { HouseDetailSaveButton } from './HouseDetailSaveButton.tsx'
import styles from './HouseDetailTopBar.module.css'

/** Lies over the photos, and becomes a bar of its own when they have left the screen. */
export function HouseDetailTopBar({ houseId, title = '' }: { houseId: string; title?: string }) {
  const close = useClose()
  return (
    <header className={styles.bar}>
      <button type="button" className={styles.back} aria-label="رجوع" onClick={() => close()}>
        <BackIcon width={20} height={20} />
      </button>
      <UserText className={styles.title} text={title} aria-hidden />
      <HouseDetailSaveButton houseId={houseId} />
    </header>
  )
}

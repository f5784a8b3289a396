import { useAtomValue } from 'jotai'
import { useState } from 'react'
import AddIcon from '~icons/ic/round-add-a-photo'
import BrokenIcon from '~icons/ic/round-broken-image'
import LockIcon from '~icons/ic/round-lock'
import GalleryIcon from '~icons/ic/round-photo-library'
import StarIcon from '~icons/ic/round-star'
import { resolveStorageUrl } from '../../../core/pictures/resolveStorageUrl.ts'
import { planStateCell } from '../../../core/plans/PlanController.ts'
import { PhotoImage } from '../photos/PhotoImage.tsx'
import { pickPhoto } from '../photos/pickPhoto.ts'
import { RemovePhotoButton } from '../photos/RemovePhotoButton.tsx'
import { showPlanLimitDialog } from '../showPlanLimitAlert.ts'
import styles from './EditPhotos.module.css'
import type { EditStepProps } from './EditStepProps.ts'
import { FormSection } from './FormSection.tsx'
import { chosenPhotos, listingPhotoLimit, photosFull } from './listingPhotos.ts'

/** The photos of a listing, the cover first. */
export function EditPhotos({ house, draft, change }: EditStepProps) {
  const owner = useAtomValue(planStateCell)
  const photos = chosenPhotos(owner, draft, house)
  const limit = listingPhotoLimit(owner, draft, house)
  const isFull = photos.length >= limit

  function add(): void {
    if (isFull) void showPlanLimitDialog(photosFull(limit, 'قم بالترقية لإضافة المزيد.'))
    else void pickPhoto((photo) => change(({ newPhotos }) => ({ newPhotos: [...newPhotos, photo] })))
  }

  return (
    <FormSection title="الصور" icon={GalleryIcon} color="var(--primary)" tag={`${photos.length}/${limit}`}>
      <div className={styles.strip}>
        {photos.map((photo, index) =>
          typeof photo === 'string' ? (
            <div
              key={photo}
              className={styles.tile}
              style={{ '--accent': index === 0 ? 'var(--success)' : 'var(--secondary)' }}
            >
              <StoredPhoto url={photo} />
              {index === 0 && (
                <span className={styles.badge}>
                  <StarIcon width={12} height={12} />
                  رئيسية
                </span>
              )}
              <RemovePhotoButton
                label={`حذف الصورة ${index + 1}`}
                onTap={() => change(({ photoUrls }) => ({ photoUrls: photoUrls.filter((url) => url !== photo) }))}
              />
            </div>
          ) : (
            <div key={photo.id} className={styles.tile}>
              <PhotoImage photo={photo} alt="صورة جديدة" />
              <span className={styles.badge}>جديد</span>
              <RemovePhotoButton
                label={`حذف الصورة ${index + 1}`}
                onTap={() => change(({ newPhotos }) => ({ newPhotos: newPhotos.filter(({ id }) => id !== photo.id) }))}
              />
            </div>
          ),
        )}
        <button
          type="button"
          className={styles.add}
          style={{ '--accent': isFull ? 'var(--warning)' : 'var(--primary)' }}
          onClick={add}
        >
          {isFull ? <LockIcon width={24} height={24} /> : <AddIcon width={24} height={24} />}
          {isFull ? <bdi dir="ltr">{`${limit}/${limit}`}</bdi> : 'إضافة'}
        </button>
      </div>
    </FormSection>
  )
}

function StoredPhoto({ url }: { url: string }) {
  const [isLost, setIsLost] = useState(false)
  if (!isLost)
    return <img src={resolveStorageUrl(url)} alt="صورة المنزل" loading="lazy" onError={() => setIsLost(true)} />
  return (
    <span className={styles.lost}>
      <BrokenIcon width={28} height={28} />
      خطأ
    </span>
  )
}

import WarningIcon from '~icons/ic/round-warning'
import { showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { openPage } from '../../../app/navigation/openPages.ts'
import { askToConfirm } from '../../../app/widgets/ConfirmDialog.tsx'
import { deviceStore } from '../../../core/device/deviceStore.ts'
import { regionFilesCell } from '../../../core/maps/regionFilesCell.ts'
import type { ListingDraft } from '../draft/ListingDraft.ts'
import type { ChangeDraft } from './StepProps.ts'

type Place = Pick<ListingDraft, 'latitude' | 'longitude' | 'listingType' | 'transactionType'>

/** Lets the owner choose the listing's place on a map of the device, and finds out how far the sea is. */
export async function openLocationPicker(draft: Place, change: ChangeDraft): Promise<void> {
  const { latitude, longitude, listingType, transactionType } = draft
  if (!deviceStore.get(regionFilesCell)?.length) return offerMaps()
  const place = await openPage('mapPicker', {
    initialLatitude: latitude ?? undefined,
    initialLongitude: longitude ?? undefined,
    listingType,
    transactionType: transactionType || undefined,
  })
  if (!place) return
  change(place)
  showSuccessSnackBar('تم تثبيت الموقع!')
}

async function offerMaps(): Promise<void> {
  const wantsMap = await askToConfirm({
    title: 'لا توجد خرائط',
    message: 'يجب تحميل خريطة منطقة واحدة على الأقل لاستخدام منتقي الخريطة. هل تريد تحميل خريطة الآن؟',
    accentColor: 'var(--warning)',
    icon: WarningIcon,
    confirmLabel: 'تحميل الخريطة',
  })
  if (wantsMap) void openPage('regionMaps')
}

import { useAtomValue } from 'jotai'
import { deviceStore } from '../../core/device/deviceStore.ts'
import type { MapOnDevice } from '../../core/maps/coverage.ts'
import { mapTroubleCell, regionFilesCell } from '../../core/maps/regionFilesCell.ts'

interface OfflineMap {
  readonly regions: readonly MapOnDevice[]
  /** There is a map to draw. */
  readonly isReady: boolean
  /** The maps' folder was read. Until then it is unknown whether there is a map. */
  readonly isChecked: boolean
  /** The text to show when no map can be drawn. */
  readonly message: string
}

/** Tells whether this phone has a map. Follows downloads and deletions. */
export function useOfflineMap(): OfflineMap {
  const files = useAtomValue(regionFilesCell, { store: deviceStore })
  const trouble = useAtomValue(mapTroubleCell, { store: deviceStore })
  const regions = files?.filter(({ isOpen }) => isOpen) ?? []
  const isReady = regions.length > 0

  return { regions, isReady, isChecked: files !== undefined, message: messageOf(files, trouble) }
}

function messageOf(files: readonly MapOnDevice[] | undefined, trouble: 'damaged' | 'unopened' | undefined) {
  if (!files) return 'بدء تشغيل خادم الخرائط...'
  if (trouble === 'damaged') return 'بيانات الخريطة تالفة — أعِد تحميل المنطقة'
  return trouble ? 'خطأ: تعذّر فتح الخرائط — تجري المحاولة من جديد' : 'لا توجد خرائط محملة — حمّل منطقة أولاً'
}

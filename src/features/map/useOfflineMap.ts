import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { deviceStore } from '../../core/device/deviceStore.ts'
import type { MapOnDevice } from '../../core/maps/coverage.ts'
import { mapTroubleCell, refreshRegionFiles, regionFilesCell } from '../../core/maps/regionFilesCell.ts'

interface OfflineMap {
  readonly regions: readonly MapOnDevice[]
  /** There is a map to draw. */
  readonly isReady: boolean
  /** The phone has been looked through. Until then nobody knows. */
  readonly isChecked: boolean
  /** What to tell where no map can be drawn. */
  readonly message: string
}

const recheckPause = 5000
const recheckLimit = 10

/** The maps on this phone, as they come and go. One that could not be opened is tried again for a while. */
export function useOfflineMap(): OfflineMap {
  const files = useAtomValue(regionFilesCell, { store: deviceStore })
  const trouble = useAtomValue(mapTroubleCell, { store: deviceStore })
  const regions = files?.filter(({ isOpen }) => isOpen) ?? []
  const isReady = regions.length > 0
  const isWaiting = !isReady && !!files?.length

  useEffect(() => {
    if (!isWaiting) return
    let tries = 0
    const timer = setInterval(() => {
      tries += 1
      if (tries === recheckLimit) clearInterval(timer)
      void refreshRegionFiles()
    }, recheckPause)
    return () => clearInterval(timer)
  }, [isWaiting])

  return { regions, isReady, isChecked: files !== undefined, message: messageOf(files, trouble) }
}

function messageOf(files: readonly MapOnDevice[] | undefined, trouble: 'damaged' | { error: string } | undefined) {
  if (!files) return 'بدء تشغيل خادم الخرائط...'
  if (trouble === 'damaged') return 'بيانات الخريطة تالفة — أعِد تحميل المنطقة'
  return trouble ? `خطأ: ${trouble.error}` : 'لا توجد خرائط محملة — حمّل منطقة أولاً'
}

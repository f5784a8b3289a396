import { useAtom, useStore } from 'jotai'
import { useEffect } from 'react'
import { platformStatisticsCell } from '../../../core/administration/platformStatisticsCell.ts'
import { sessionEndCell } from '../../../core/backend/session.ts'
import { every } from '../../../core/device/every.ts'

const minute = 60_000

/** The platform's figures, counted anew each minute while they are shown. */
export function useStatistics() {
  const store = useStore()
  const [known, countAgain] = useAtom(platformStatisticsCell)
  useEffect(() => every(minute, () => void countAgain(), store.get(sessionEndCell)), [store, countAgain])
  return known
}

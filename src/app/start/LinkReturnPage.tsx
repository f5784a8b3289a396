import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { clientCell } from '../../core/state/session.ts'
import { replaceAllPages } from '../navigation/openPages.ts'
import { returnVisit } from './returnVisit.ts'

/** Empty: the backend's client reads such an address by itself, and the app goes on when that is done. */
export function LinkReturnPage() {
  const { auth } = useAtomValue(clientCell)
  useEffect(() => {
    void auth.initialize().finally(() => {
      returnVisit.end()
      return replaceAllPages('splash')
    })
  }, [auth])
  return null
}

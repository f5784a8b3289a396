import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { clientCell } from '../../core/state/session.ts'
import { replaceAllPages } from '../navigation/openPages.ts'

const marks = ['code=', 'token=', 'error=']

/** Does this address come from a sign-in page or a mail of the backend? */
export const isReturnAddress = (address: string) => marks.some((mark) => address.includes(mark))

/** Empty: the backend's client reads such an address by itself, and the app goes on when that is done. */
export function LinkReturnPage() {
  const { auth } = useAtomValue(clientCell)
  useEffect(() => {
    void auth.initialize().finally(() => {
      history.replaceState(history.state, '', '/')
      return replaceAllPages('splash')
    })
  }, [auth])
  return null
}

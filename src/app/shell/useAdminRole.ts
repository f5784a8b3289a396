import { useAtomValue, useSetAtom, useStore } from 'jotai'
import { useEffect } from 'react'
import { sessionEndCell } from '../../core/backend/session.ts'
import { every } from '../../core/device/every.ts'
import { authControllerCell, currentUserCell, currentUserIdCell } from '../../core/people/AuthController.ts'
import { showErrorSnackBar } from '../messages/snackBars.ts'
import { useLayer } from '../navigation/layerContext.ts'
import { leaveAdminCell } from './shellCells.ts'

/**
 * Closes the admin panel when the user is no admin any more. The backend refuses nothing then, but returns empty lists.
 * So the role is read again with each tab and page of the panel, and every 20 s.
 */
export function useAdminRole(isPanel: boolean, tab: number): void {
  const store = useStore()
  const { isVisible } = useLayer()
  const leaveAdmin = useSetAtom(leaveAdminCell)
  const user = useAtomValue(currentUserCell)
  const isOver = isPanel && user !== null && user.role !== 'admin'

  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab, and a page above the tabs, ask for the role too
  useEffect(() => {
    if (!isPanel) return
    const read = () => void store.get(authControllerCell).reloadUser(store.get(currentUserIdCell))
    read()
    return every(20_000, read, store.get(sessionEndCell))
  }, [isPanel, store, tab, isVisible])

  useEffect(() => {
    if (!isOver) return
    showErrorSnackBar('لم تعد لديك صلاحيات المشرف')
    leaveAdmin(true)
  }, [isOver, leaveAdmin])
}

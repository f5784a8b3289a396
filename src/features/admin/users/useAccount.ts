import { useAtomValue, useStore } from 'jotai'
import { useComingIntoView } from '../../../app/useComingIntoView.ts'
import { accountsCell, readAccount } from '../../../core/administration/UserListController.ts'
import type { AppUser } from '../../../core/people/AppUser.ts'

/** An account of the list as it stands now: another admin may have changed it since the list was read. */
export function useAccount(listed: AppUser): AppUser {
  const store = useStore()
  useComingIntoView(() => void readAccount(store, listed.id))
  return useAtomValue(accountsCell).get(listed.id) ?? listed
}

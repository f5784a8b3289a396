import { afterEach, expect, test } from 'vitest'
import { AppUser } from '../records/AppUser.ts'
import { testClient } from '../testing/testClient.ts'
import { allUsersCell, authControllerCell, currentUserCell } from './AuthController.ts'
import { clearSession, openSession } from './session.ts'

afterEach(clearSession)

test('the accounts bring the fuller record of the user, but not over what he changed while they were read', async () => {
  const store = openSession(testClient(async () => Response.json([{ id: 'me', name: 'كريم' }, { id: 'other' }])))
  const auth = store.get(authControllerCell)
  const shown = () => [store.get(currentUserCell)?.name, store.get(allUsersCell).length]
  await auth.loadUserData(AppUser.fromJson({ id: 'me' }))
  expect(shown()).toEqual(['كريم', 2])

  const reading = auth.refreshAllUsers()
  auth.syncUser(AppUser.fromJson({ id: 'me', name: 'عبد الكريم' }))
  await reading
  expect(shown()).toEqual(['عبد الكريم', 2])
})

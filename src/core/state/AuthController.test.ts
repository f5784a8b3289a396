import { afterEach, expect, test } from 'vitest'
import { AppUser } from '../records/AppUser.ts'
import { testClient } from '../testing/testClient.ts'
import { allUsersCell, authControllerCell, currentUserCell } from './AuthController.ts'
import { clearSession, openSession } from './session.ts'

afterEach(clearSession)

test('the accounts bring the fuller record of the user, but nothing brings back what he has changed meanwhile', async () => {
  const rows = [{ id: 'me', name: 'كريم' }, { id: 'other' }]
  const store = openSession(testClient(async () => Response.json(rows)))
  const auth = store.get(authControllerCell)
  const shown = () => [store.get(currentUserCell)?.name, store.get(allUsersCell).length]
  await auth.loadUserData(AppUser.fromJson({ id: 'me' }))
  expect(shown()).toEqual(['كريم', 2])

  rows.pop()
  const readings = [auth.refreshAllUsers(), auth.reloadUser('me')]
  auth.syncUser(AppUser.fromJson({ id: 'me', name: 'عبد الكريم' }))
  await Promise.all(readings)
  expect(shown()).toEqual(['عبد الكريم', 1])
  await auth.reloadUser('me')
  expect(shown()).toEqual(['كريم', 1])
})

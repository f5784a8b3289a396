import { expect, test, vi } from 'vitest'
import { startTestBackend } from '../../../backend/testing/startTestBackend.ts'
import { clearSession, openSession } from '../state/session.ts'
import { authServiceCell } from './SupabaseAuthService.ts'

test('an account is found with its session, also while the database lacks the function for it', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  const backend = await startTestBackend()
  const app = await backend.signedIn('karim@example.org')
  const service = openSession(app).get(authServiceCell)
  expect(await service.currentAppUser()).toBeUndefined()

  const { data } = await app.auth.getUser()
  await app.from('app_users').insert({ id: data.user?.id, name: 'Karim' })
  expect(await service.currentAppUser()).toMatchObject({ name: 'Karim', email: 'karim@example.org', role: 'client' })
  await backend.database.pg.exec('drop function resolve_app_user')
  expect((await service.currentAppUser())?.name).toBe('Karim')

  await app.auth.signOut()
  expect(await service.currentAppUser()).toBeUndefined()
  clearSession()
  await backend.close()
})

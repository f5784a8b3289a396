import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../../backend/testing/startTestBackend.ts'
import { clearSession, openSession } from '../backend/session.ts'
import { AppUser } from './AppUser.ts'
import { authControllerCell, currentUserCell } from './AuthController.ts'

let backend: TestBackend
beforeAll(async () => {
  backend = await startTestBackend()
})
afterAll(async () => {
  clearSession()
  await backend.close()
})

test('a new name shows at once, and goes again when it could not be stored', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  const id = crypto.randomUUID()
  let isOnline = true
  const client = await backend.clientAs({
    email: 'amina@example.org',
    id,
    fetch: (...request) => (isOnline ? fetch(...request) : Promise.reject(new TypeError('Failed to fetch'))),
  })
  await client.from('app_users').insert({ id, name: 'أمينة' }).throwOnError()
  const store = openSession(client)
  const controller = store.get(authControllerCell)
  const user = () => store.get(currentUserCell)
  await controller.loadUserData(AppUser.fromJson({ id }))

  isOnline = false
  const refused = controller.updateProfile(new Date(), 'أمينة بن يوسف')
  expect(user()?.name).toBe('أمينة بن يوسف')
  await expect(refused).rejects.toThrow('Failed to fetch')
  expect(user()).toMatchObject({ name: 'أمينة', lastNameChangeAt: null })

  isOnline = true
  await controller.updateProfile(new Date(), 'أمينة بن يوسف')
  expect(user()).toMatchObject({ name: 'أمينة بن يوسف', lastNameChangeAt: expect.any(Date) })

  await backend.serviceClient().from('app_users').delete().eq('id', id).throwOnError()
  await expect(controller.updateProfilePhoto('/a.webp')).rejects.toThrow('لم يتم تسجيل الدخول.')
})

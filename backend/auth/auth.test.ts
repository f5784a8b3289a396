import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { startTestBackend, type TestBackend } from '../testing/startTestBackend.ts'

const project = 'backend/testing/sample'
const password = 'secret-123'
const anything = expect.any(String)

describe('without confirmation mails', () => {
  let backend: TestBackend
  beforeAll(async () => {
    backend = await startTestBackend({ project })
  })
  afterAll(() => backend.close())

  test('signs up, in, refreshes and out', async () => {
    const ann = backend.client()
    const email = 'ann@example.org'
    const signedUp = await ann.auth.signUp({ email, password, options: { data: { name: 'Ann' } } })
    expect(signedUp.error).toBeNull()
    const user = {
      id: anything,
      aud: 'authenticated',
      role: 'authenticated',
      email,
      phone: '',
      email_confirmed_at: anything,
      confirmed_at: anything,
      last_sign_in_at: anything,
      app_metadata: { provider: 'email', providers: ['email'] },
      user_metadata: { name: 'Ann' },
      created_at: anything,
      updated_at: anything,
      is_anonymous: false,
    }
    expect(signedUp.data.user).toMatchObject(user)

    expect((await ann.auth.refreshSession()).error).toBeNull()
    expect((await ann.auth.getUser()).data.user).toMatchObject(user)
    const stale = (await ann.auth.getSession()).data.session?.refresh_token ?? ''
    expect((await ann.auth.signOut()).error).toBeNull()
    const { error } = await ann.auth.refreshSession({ refresh_token: stale })
    expect(error).toMatchObject({ status: 400, code: 'refresh_token_not_found' })

    expect((await ann.auth.signInWithPassword({ email: 'Ann@Example.org', password })).error).toBeNull()
  })
})

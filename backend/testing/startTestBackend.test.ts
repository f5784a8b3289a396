import { expect, test } from 'vitest'
import { startTestBackend } from './startTestBackend.ts'

test('each test backend begins with the migrated tables and nothing of another test', async () => {
  const project = 'backend/testing/sample'
  const first = await startTestBackend({ project })
  await first.clientAs({ email: 'ann@example.org', metadata: { name: 'Ann' } })
  const names = 'select display_name from profiles'
  expect((await first.database.pg.query(names)).rows).toEqual([{ display_name: 'Ann' }])
  await first.close()

  const second = await startTestBackend({ project })
  expect((await second.database.pg.query(names)).rows).toEqual([])
  await second.close()
})

import { afterAll, beforeAll, expect, test } from 'vitest'
import { startWorld, type World } from './startWorld.ts'

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world?.close())

const picture = (text: string) => new Blob([text], { type: 'image/webp' })

test('people put pictures into their own places only, admins also into those of houses', async () => {
  const [owner, admin] = [await world.person('مالك'), await world.person('المدير', { role: 'admin' })]
  const me = owner.id
  const may = async (app: typeof owner.app, path: string) => (await app.rpc('may_upload', { p_path: path })).data

  for (const path of [`houses/${me}/a.webp`, `support/${me}/a.webp`, `profiles/profile_${me}_17.webp`]) {
    expect(await may(owner.app, path), path).toBe(true)
  }
  const refused = [
    `houses/${admin.id}/a.webp`,
    `houses/${me}/a.png`,
    `houses/${me}/b/a.webp`,
    `houses/${me}/../${admin.id}/a.webp`,
    `payments/payment_${admin.id}_17.webp`,
    `profiles/profile_${me}_x.webp`,
    'a.webp',
    '',
  ]
  for (const path of refused) expect(await may(owner.app, path), path).toBe(false)
  expect(await may(admin.app, `houses/${me}/a.webp`)).toBe(true)
  expect(await may(admin.app, `support/${me}/a.webp`)).toBe(false)
})

test('nobody replaces, lists or removes the pictures of others, and whoever has the address sees one', async () => {
  const [owner, stranger] = [await world.person('مالك'), await world.person('غريب')]
  const path = `houses/${owner.id}/cover.webp`
  const files = (person: typeof owner) => person.app.storage.from('nuvra-storage')
  const send = (person: typeof owner, text: string) => files(person).upload(path, picture(text), { upsert: true })

  expect((await send(owner, 'first')).error).toBeNull()
  expect((await send(owner, 'second')).error).toBeNull()
  expect((await send(stranger, 'foreign')).error).not.toBeNull()
  expect((await files(stranger).list(`houses/${owner.id}`)).data ?? []).toEqual([])
  await files(stranger).remove([path])

  const answer = await fetch(files(owner).getPublicUrl(path).data.publicUrl)
  expect(await answer.text()).toBe('second')
})

import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type Resident, startWorld, type World } from '../../../../supabase/tests/startWorld.ts'
import { snackBarCell } from '../../../app/messages/snackBars.ts'
import { openSession } from '../../../core/backend/session.ts'
import { deviceStore } from '../../../core/device/deviceStore.ts'
import { knownOwnListingsCell, ownListingsControllerCell } from '../../../core/houses/OwnListingsController.ts'
import { AppUser } from '../../../core/people/AppUser.ts'
import { authControllerCell } from '../../../core/people/AuthController.ts'
import { type EditForm, formOf } from '../record/EditForm.ts'
import { saveEditedListing } from './saveEditedListing.ts'

vi.hoisted(() => vi.stubGlobal('location', { origin: 'https://tavelo.example' }))

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world.close())
beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
  deviceStore.set(snackBarCell, null)
})

const told = () => deviceStore.get(snackBarCell)?.message

/** The editor of a listing, open on a phone of its owner. */
async function openEditor({ id, name, app }: Resident, houseId: string) {
  const store = openSession(app)
  await store.get(authControllerCell).loadUserData(AppUser.fromJson({ id, name }))
  await store.get(ownListingsControllerCell).refresh({ force: true })
  const house = store.get(knownOwnListingsCell).value?.find((known) => known.id === houseId)
  if (!house) throw new Error('The listing is not there')
  const uploadedUrls: Record<string, string> = {}
  return (typed: Partial<EditForm>) =>
    saveEditedListing(store, {
      house,
      form: { ...formOf(house), ...typed },
      uploadedUrls,
      keepUrl: (photoId, url) => {
        uploadedUrls[photoId] = url
      },
    })
}

test('what an owner changes on two phones stands together', async () => {
  const owner = await world.person('كريم')
  const id = await world.house(owner, { title: 'شقة', price: 3000, wilaya: 'جيجل' })
  const phones = [await openEditor(owner, id), await openEditor(owner, id)]
  expect(await phones[0]?.({ price: '4500' })).toBe(true)
  expect(await phones[1]?.({ description: 'تطل على البحر' })).toBe(true)
  expect(await world.row('houses', id)).toMatchObject({ price: 4500, description: 'تطل على البحر' })
})

test('a save that cannot be done says why, and the next one sends only what is missing', async () => {
  const owner = await world.person('سمير')
  const id = await world.house(owner, { cover_image_url: '/cover', price: 3000, wilaya: 'جيجل' })
  const save = await openEditor(owner, id)
  expect([await save({ title: ' ' }), told()]).toEqual([false, 'يرجى إدخال اسم العقار'])
  expect([await save({ price: '12.5' }), told()]).toEqual([false, 'يرجى إدخال سعر صحيح أكبر من 0'])
  expect([await save({ country: 'تونس' }), told()]).toEqual([false, 'يرجى اختيار الولاية أو إدخال المدينة'])

  const typed = { title: 'شقة', newPhotos: [{ id: 'new', file: new Blob(['new']) }] }
  const { fetch } = globalThis
  let uploads = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (String(request[0]).includes('/storage/')) uploads += 1
    if (request[1]?.method === 'PATCH') throw new TypeError('Failed to fetch')
    return fetch(...request)
  })
  expect([await save(typed), told()]).toEqual([false, 'فشل حفظ القائمة: تحقق من اتصالك بالإنترنت'])
  vi.stubGlobal('fetch', fetch)
  expect([await save(typed), uploads]).toEqual([true, 1])
  expect(await world.row('houses', id)).toMatchObject({
    title: 'شقة',
    cover_image_url: '/cover',
    image_urls: [expect.stringContaining(`houses/${owner.id}/`)],
  })

  await world.backend.database.pg.query('update app_users set is_frozen = true where id = $1', [owner.id])
  expect([await save({ title: 'فيلا' }), told()]).toEqual([false, 'حسابك مجمد: لا يمكنك تعديل الإعلانات'])
})

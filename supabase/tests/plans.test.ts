import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Resident, startWorld, type World } from './startWorld.ts'

let world: World
beforeAll(async () => {
  world = await startWorld()
})
afterAll(() => world?.close())

const later = new Date(Date.now() + 20 * 86_400_000).toISOString()
const paid = (plan: string, more = {}) => ({ subscription_plan: plan, plan_expires_at: later, ...more })

/** A house in one word: its kind, a star under a paid plan, and why it is off. */
const house = (word: string) => {
  const [kind = 'rent', reason] = word.split(' ')
  return {
    listing_type: kind.replace('*', ''),
    owner_plan_name: kind.endsWith('*') ? 'Pro' : 'Free',
    is_enabled: !reason,
    disabled_reason: { manual: 'manual', restricted: 'plan_restriction' }[reason ?? ''],
  }
}
const wordOf = (row?: Record<string, unknown>) => {
  const reason = { manual: ' manual', plan_restriction: ' restricted' }[String(row?.disabled_reason)]
  return `${row?.listing_type}${row?.owner_plan_name === 'Free' ? '' : '*'}${row?.is_enabled ? '' : reason}`
}

async function ownerWith(plan: Record<string, unknown>, words: string[]): Promise<{ owner: Resident; ids: string[] }> {
  const owner = await world.person('مالك', plan)
  const ids: string[] = []
  for (const [place, word] of words.entries()) {
    ids.push(await world.house(owner, { ...house(word), created_at: new Date(2026, 0, place + 1) }))
  }
  return { owner, ids }
}
const housesNow = (ids: string[]) => Promise.all(ids.map(async (id) => wordOf(await world.row('houses', id))))

const cases: { what: string; plan: Record<string, unknown>; before: string[]; after: string[] }[] = [
  {
    what: 'without a plan the oldest rented house stays, and nothing is sold',
    plan: {},
    before: ['sell', 'rent', 'rent'],
    after: ['sell restricted', 'rent', 'rent restricted'],
  },
  {
    what: 'an ended plan leaves one rented house on',
    plan: { subscription_plan: 'Pro', plan_expires_at: '2026-01-01' },
    before: ['rent*', 'rent*', 'land*'],
    after: ['rent', 'rent restricted', 'land restricted'],
  },
  {
    what: 'a paid plan brings back what had no place, up to its number and one free house',
    plan: paid('Standard'),
    before: ['rent', 'land restricted', 'sell restricted', 'rent restricted'],
    after: ['rent', 'land*', 'sell*', 'rent restricted'],
  },
  {
    what: 'the plan is found by a name that holds it',
    plan: paid('premium pro'),
    before: ['rent*', 'rent*', 'rent*'],
    after: ['rent*', 'rent*', 'rent*'],
  },
  {
    what: 'a custom plan has its own number and rights',
    plan: paid('مخصصة', { custom_plan: { name: 'مخصصة', houses: 2, canSell: false } }),
    before: ['sell*', 'land*', 'rent*', 'rent*'],
    after: ['sell* restricted', 'land*', 'rent*', 'rent'],
  },
  {
    what: 'what the owner switched off stays off',
    plan: paid('Agency'),
    before: ['rent manual', 'rent restricted'],
    after: ['rent manual', 'rent'],
  },
]

test.each(cases)('$what', async ({ plan, before, after }) => {
  const { owner, ids } = await ownerWith(plan, before)
  const enforce = () => owner.app.rpc('enforce_plan_quotas_for_user', { p_owner_id: owner.id })
  await enforce()
  expect(await housesNow(ids)).toEqual(after)
  // A second time there is nothing left to do.
  expect((await enforce()).data).toEqual({ reassigned: 0, disabled: 0, reenabled: 0, features_updated: 0 })
})

test('a house that a guest waits for stays on and takes no place', async () => {
  const { owner, ids } = await ownerWith({}, ['rent', 'rent'])
  await world.booking(await world.person('ضيف'), owner, ids[0] ?? '')
  await owner.app.rpc('enforce_plan_quotas_for_user', { p_owner_id: owner.id })
  expect(await housesNow(ids)).toEqual(['rent', 'rent'])
})

test('a plan that an admin gives works at once on houses, places on the map and rank', async () => {
  const admin = await world.person('المدير', { role: 'admin' })
  const { owner, ids } = await ownerWith({}, ['rent', 'sell restricted'])
  const activate = (app: Resident['app'], plan: string, days: number) =>
    app.rpc('admin_activate_plan', { p_user_id: owner.id, p_plan_name: plan, p_days: days })

  expect((await activate(owner.app, 'Agency', 30)).error?.code).toBe('42501')
  expect((await activate(admin.app, 'Pro', 30)).error).toBeNull()
  expect(await world.row('houses', ids[1] ?? '')).toMatchObject({
    is_enabled: true,
    owner_plan_name: 'Pro',
    boost_score: 100,
    is_vip: true,
    show_on_map: true,
    max_house_pics: 6,
  })
  await activate(admin.app, 'Free', 0)
  expect(await housesNow(ids)).toEqual(['rent', 'sell restricted'])
})

test('in free mode every house is on, afterwards only those with a place', async () => {
  const admin = await world.person('المدير', { role: 'admin' })
  const { owner, ids } = await ownerWith({}, ['rent', 'sell restricted', 'rent manual'])
  const running = await world.person('مشترك', paid('Pro'))
  const freeMode = (on: boolean) => admin.app.from('admin_settings').update({ free_mode: on }).eq('id', 1)

  await freeMode(true)
  const { data } = await admin.app.rpc('freeze_plan_expirations')
  expect(data.restored_count).toBeGreaterThan(0)
  expect(await housesNow(ids)).toEqual(['rent', 'sell', 'rent manual'])
  expect(await world.row('app_users', running.id)).toMatchObject({ subscription_plan: 'Pro' })

  await freeMode(false)
  expect((await admin.app.rpc('enforce_plan_quotas_for_all_users')).data.disabled).toBeGreaterThan(0)
  expect(await housesNow(ids)).toEqual(['rent', 'sell restricted', 'rent manual'])
  expect((await owner.app.rpc('enforce_plan_quotas_for_all_users')).error?.code).toBe('42501')
  expect((await owner.app.rpc('enforce_plan_quotas_for_user', { p_owner_id: running.id })).error?.code).toBe('42501')
})

/** Where the houses of all owners stand, those of each twin beside the other's. */
const differences = `
  with states as (
    select
      owner.name, split_part(house.title, ' ', 1) as place, owner.custom_plan ->> 'twin' as twin,
      jsonb_build_object(
        'on', is_enabled, 'plan', owner_plan_name, 'map', show_on_map, 'vip', is_vip, 'photos', max_house_pics,
        'rank', boost_score, 'reason', disabled_reason, 'marks', array[lost_paid_place, lost_map_place]
      ) as state
    from houses as house join app_users as owner on owner.id = owner_id
    where owner.custom_plan ? 'twin'
  )
  select name, place, one.state as straight, other.state as roundabout
  from states as one join states as other using (name, place)
  where one.twin = 'straight' and other.twin = 'roundabout' and one.state <> other.state
  order by name, place`

test('a plan gives each house what it would have without the gap or the plan before it', async () => {
  const { pg } = world.backend.database
  const steps = async (sql: string) => expect((await pg.exec(sql)).at(-1)?.rows).toEqual([])
  // For each plan, each later one and each number of houses two owners. The older houses are for rent but for the fifth.
  await pg.exec(`
    insert into auth.users (id, email)
    select gen_random_uuid(), concat_ws('/', one, other, houses, twin)
    from unnest('{Starter,Standard,Pro,Agency,Custom}'::text[]) as one,
      unnest('{Starter,Standard,Pro,Agency,Custom}'::text[]) as other,
      unnest('{1,5,7}'::int[]) as houses, unnest('{straight,roundabout}'::text[]) as twin;
    create table twins as
    select id, split_part(email, '/', 1) as one, split_part(email, '/', 2) as other,
      split_part(email, '/', 3)::int as houses, split_part(email, '/', 4) as twin
    from auth.users where email like '%/%/%';
    insert into app_users (id, name, custom_plan)
    select id, concat_ws(' ', one, other, houses), jsonb_build_object('houses', 3, 'canSell', false, 'twin', twin) from twins;
    insert into houses (owner_id, title, listing_type, owner_plan_name, created_at)
    select id, place || ' ' || twin, case place when 5 then 'sell' else 'rent' end, 'Pro', '2026-01-01'::date + place
    from twins, generate_series(1, houses) as place;
    update app_users set subscription_plan = one, plan_expires_at = '2099-01-01' from twins where twins.id = app_users.id;
    update houses set owner_plan_name = 'Free' where title like '2 %';
    update houses set show_on_map = false where title like '3 %' or title like '7 %';
    insert into bookings (house_id, owner_id, guest_id, check_in, check_out)
    select id, owner_id, owner_id, '2099-01-01', '2099-01-02' from houses where title ~ '^(1|4) ' and owner_id in (
      select id from twins where houses > 1
    );
    select private.sync_all()`)
  const give = (plan: string, twin: string, ends = '2099-01-01') => `
    update app_users set subscription_plan = ${plan}, plan_expires_at = '${ends}'
    from twins where twins.id = app_users.id and twin = '${twin}';`
  const freeMode = (on: boolean) => `update admin_settings set free_mode = ${on}; select private.sync_all();`

  // The plan ends and another begins an hour later; it is another one in between; all of it in free mode.
  await steps(
    give('other', 'straight') + give('one', 'roundabout', '2026-01-01') + give('other', 'roundabout') + differences,
  )
  await steps(give("'Starter'", 'roundabout') + give('other', 'roundabout') + differences)
  await steps(give('other', 'roundabout', '2026-01-01') + freeMode(true) + give('other', 'roundabout') + differences)
  await steps(freeMode(false) + give('other', 'straight') + give('other', 'roundabout') + differences)
  // Nobody is a free user for good: and so the map is back when the plans have it again.
  const maps = (on: boolean) => `update admin_settings set renter_plans = (
    select jsonb_agg(plan || jsonb_build_object('appearsOnMap', ${on} and plan ->> 'isFree' <> 'true'))
    from jsonb_array_elements(renter_plans) as plan); select private.sync_all();`
  const shown = 'select count(*)::int from houses where show_on_map'
  const before = (await pg.query(shown)).rows
  await pg.exec(maps(false))
  expect((await pg.query(shown)).rows).not.toEqual(before)
  await pg.exec(maps(true))
  expect((await pg.query(shown)).rows).toEqual(before)
})

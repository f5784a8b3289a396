import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestBackend, type TestBackend } from '../testing/startTestBackend.ts'

const ann = '11111111-1111-4111-8111-111111111111'
let backend: TestBackend
let token: string
beforeAll(async () => {
  backend = await startTestBackend({ project: 'backend/testing/sample' })
  const client = await backend.clientAs({ id: ann, email: 'ann@example.org' })
  await client.from('items').insert({ title: 'kept' })
  token = await backend.keys.sign({ sub: ann, role: 'authenticated' }, 60)
})
afterAll(() => backend.close())

const nested = (open: string, inside: string, close: string, levels: number) =>
  open.repeat(levels) + inside + close.repeat(levels)

/** Parameters of a read, each with the status that refuses it; 200 where the text is only an odd value. */
const reads: [parameters: Record<string, string>, status: number][] = [
  [{ select: 'title;drop table items' }, 400],
  [{ select: '*,(select 1)' }, 400],
  [{ select: 'title::text) from items--' }, 400],
  [{ select: 'title::regclass' }, 400],
  [{ select: 'title"' }, 400],
  [{ select: '"title"" from auth.users--"' }, 400],
  [{ select: "meta->>'x' or 1=1" }, 400],
  [{ select: 'comments(body' }, 400],
  [{ select: 'users(email)' }, 400],
  [{ select: nested('comments(items(', 'id', '))', 300) }, 400],
  [{ title: "eq.x' or '1'='1" }, 200],
  [{ title: 'eq.\u0000' }, 400],
  [{ title: 'drop.table' }, 400],
  [{ title: 'in.(a' }, 400],
  [{ id: "eq.'; drop table items; --" }, 400],
  [{ "title\"='' or true--": 'eq.1' }, 400],
  [{ 'constructor.title': 'eq.1' }, 400],
  [{ rating: 'is.null or true' }, 400],
  [{ rating: 'eq.1 or true' }, 400],
  [{ tags: 'cs.{"' }, 400],
  [{ meta: `cs.${'['.repeat(4000)}` }, 400],
  [{ or: '()' }, 400],
  [{ or: '(rating.eq.1) or (true' }, 400],
  [{ or: `(${nested('and(', 'rating.eq.1', ')', 1500)})` }, 400],
  [{ order: 'title;drop table items' }, 400],
  [{ order: 'title.desc,(select 1)' }, 400],
  [{ limit: '-1' }, 400],
  [{ limit: '1;drop table items' }, 400],
  [{ offset: '99999999999999999999' }, 400],
]

const writes: [method: string, path: string, body: string, status: number][] = [
  ['POST', 'items', '{', 400],
  ['POST', 'items', 'null', 400],
  ['POST', 'items', '[1]', 400],
  ['POST', 'items', '{"title\\") values (1); drop table items; --": 1}', 400],
  ['POST', 'items', '{"__proto__": 1, "title": "x"}', 400],
  ['POST', 'items', '{"title": "\\u0000"}', 400],
  ['POST', 'items', `{"title": "x", "meta": ${nested('[', '', ']', 50_000)}}`, 413],
  ['POST', 'items', `{"title": "${'x'.repeat(10_000_000)}"}`, 413],
  ['POST', 'items?columns=title) select 1;--', '{"title": "x"}', 400],
  ['PATCH', 'items', '{"title": "x"}', 400],
  ['PATCH', 'items?or=()', '{"title": "x"}', 400],
  ['DELETE', 'items', '', 400],
  ['PUT', 'items?title=eq.kept', '{"title": "x"}', 405],
  ['POST', 'items;drop table items', '{}', 404],
  ['POST', 'pg_catalog.pg_authid', '{}', 404],
  ['POST', 'rpc/pg_sleep', '{"seconds": 9}', 404],
  ['POST', 'rpc/add_up(1,2);--', '{}', 404],
  ['POST', 'rpc/add_up', '{"a": "1); drop table items", "b": 1}', 400],
]

const headers: [name: string, value: () => string | Promise<string>, status: number][] = [
  ['authorization', () => 'Bearer nonsense', 401],
  ['authorization', () => `Bearer ${token.slice(0, -4)}AAAA`, 401],
  ['authorization', () => `Bearer ${btoa('{"alg":"none"}')}.${btoa('{"role":"service_role"}')}.`, 401],
  ['authorization', async () => `Bearer ${await backend.keys.sign({ sub: ann, role: 'authenticated' }, -60)}`, 401],
  ['accept-profile', () => 'auth', 406],
  ['accept', () => 'text/csv', 406],
]

test('hostile input is refused with a reason, and nothing is executed', async () => {
  const seen: unknown[] = []
  const send = async (what: unknown, path: string, options: RequestInit = {}) => {
    const answer = await fetch(`${backend.address()}/rest/v1/${path}`, {
      ...options,
      headers: { authorization: `Bearer ${token}`, ...options.headers },
    })
    const body: unknown = await answer.json()
    const hasReason = typeof body === 'object' && body !== null && 'message' in body && body.message !== ''
    seen.push([what, answer.status, answer.ok || hasReason])
  }
  const name = (text: string) => text.slice(0, 60)

  for (const [parameters] of reads) await send(parameters, `items?${new URLSearchParams(parameters)}`)
  for (const [method, path, body] of writes) {
    await send([method, path, name(body)], encodeURI(path), { method, body: body || undefined })
  }
  for (const [header, value] of headers)
    await send([header, `${value}`], 'items', { headers: { [header]: await value() } })

  expect(seen).toEqual([
    ...reads.map(([parameters, status]) => [parameters, status, true]),
    ...writes.map(([method, path, body, status]) => [[method, path, name(body)], status, true]),
    ...headers.map(([header, value, status]) => [[header, `${value}`], status, true]),
  ])
  const { rows } = await backend.database.pg.query('select title, current_user::text as role from items')
  expect(rows).toEqual([{ title: 'kept', role: 'postgres' }])
})

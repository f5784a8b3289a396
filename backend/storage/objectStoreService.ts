import { timingSafeEqual } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { signatureOf } from '../../supabase/functions/_shared/presignedAddress.ts'
import type { Backend } from '../Backend.ts'
import { ObjectStore, type OpenFile } from './ObjectStore.ts'

/** The object store over HTTP: a signed PUT writes a file, its plain address shows it. */
export function objectStoreService(backend: Backend): Hono {
  const store = new ObjectStore(backend)
  const app = new Hono()
  const pathOf = (context: Context) => `${context.req.param('bucket')}/${context.req.param('path')}`

  app.get('/:bucket/:path{.+}', async (context) => {
    const path = pathOf(context)
    let file = await store.open(path)
    if (!file && backend.makeFile) {
      await backend.makeFile(path)
      file = await store.open(path)
    }
    return file ? answer(file, context) : refuse(404, 'NoSuchKey', 'The specified key does not exist.')
  })

  app.put('/:bucket/:path{.+}', async (context) => {
    const refused = await refusal(context.req.raw, store)
    if (refused) return refused
    const type = context.req.header('content-type') ?? 'application/octet-stream'
    const cacheControl = context.req.header('cache-control')
    await store.write(pathOf(context), { type, cacheControl, bytes: Buffer.from(await context.req.arrayBuffer()) })
    return context.body(null, 200)
  })

  return app
}

/** The file, or as much of it as the request names: a download that broke off goes on where it stopped. */
function answer({ type, cacheControl, size, version, part }: OpenFile, context: Context): Response {
  const headers = {
    'content-type': type,
    ...(cacheControl && { 'cache-control': cacheControl }),
    'accept-ranges': 'bytes',
    etag: version,
  }
  const asked = rangeOf(context.req.header('range') ?? '', size)
  if (!asked) return new Response(part(0, size - 1), { headers: { ...headers, 'content-length': String(size) } })
  const [first, last] = asked
  if (first > last) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${size}` } })
  return new Response(part(first, last), {
    status: 206,
    headers: {
      ...headers,
      'content-length': String(last - first + 1),
      'content-range': `bytes ${first}-${last}/${size}`,
    },
  })
}

/** The first and the last byte of "bytes=100-199", "bytes=100-" or "bytes=-100"; none for any other text. */
function rangeOf(text: string, size: number): [first: number, last: number] | undefined {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(text) ?? []
  if (first) return [Number(first), last ? Math.min(Number(last), size - 1) : size - 1]
  return last ? [Math.max(size - Number(last), 0), size - 1] : undefined
}

async function refusal(request: Request, store: ObjectStore): Promise<Response | null> {
  const address = new URL(request.url)
  const query = address.searchParams
  const signature = query.get('X-Amz-Signature')
  const namesHost = /^([\w-]+;)*host(;[\w-]+)*$/.test(query.get('X-Amz-SignedHeaders') ?? '')
  if (!signature || !namesHost) return refuse(403, 'AccessDenied', 'The address is not signed.')
  if (query.get('X-Amz-Credential')?.split('/')[0] !== store.accessKeyId) {
    return refuse(403, 'InvalidAccessKeyId', 'The access key does not exist in our records.')
  }

  const expected = Buffer.from(await signatureOf(request.method, address, request.headers, store.secretAccessKey))
  const given = Buffer.from(signature)
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
    return refuse(403, 'SignatureDoesNotMatch', 'The request is not the one that was signed.')
  }

  const signedAt = Date.parse(
    (query.get('X-Amz-Date') ?? '').replace(/^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/, '$1-$2-$3T$4:$5:$6Z'),
  )
  const age = (Date.now() - signedAt) / 1000
  if (age >= -900 && age <= Number(query.get('X-Amz-Expires'))) return null
  return refuse(403, 'AccessDenied', 'Request has expired')
}

const refuse = (status: number, code: string, message: string) =>
  new Response(
    `<?xml version="1.0" encoding="UTF-8"?><Error><Code>${code}</Code><Message>${message}</Message></Error>`,
    {
      status,
      headers: { 'content-type': 'application/xml' },
    },
  )

import { timingSafeEqual } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { signatureOf } from '../../supabase/functions/_shared/presignedAddress.ts'
import type { Backend } from '../Backend.ts'
import { ObjectStore } from './ObjectStore.ts'

/** The object store over HTTP: a signed PUT writes a file, its plain address shows it. */
export function objectStoreService(backend: Backend): Hono {
  const store = new ObjectStore(backend)
  const app = new Hono()
  const pathOf = (context: Context) => `${context.req.param('bucket')}/${context.req.param('path')}`

  app.get('/:bucket/:path{.+}', async (context) => {
    const file = await store.read(pathOf(context))
    if (!file) return refuse(404, 'NoSuchKey', 'The specified key does not exist.')
    // A picture never changes under its address.
    const headers = { 'content-type': file.type, 'cache-control': 'public, max-age=31536000, immutable' }
    return new Response(new Uint8Array(file.bytes), { headers })
  })

  app.put('/:bucket/:path{.+}', async (context) => {
    const refused = await refusal(context.req.raw, store)
    if (refused) return refused
    const type = context.req.header('content-type') ?? 'application/octet-stream'
    await store.write(pathOf(context), { type, bytes: Buffer.from(await context.req.arrayBuffer()) })
    return context.body(null, 200)
  })

  return app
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

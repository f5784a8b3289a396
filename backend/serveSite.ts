import { readFile, stat } from 'node:fs/promises'
import { extname, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Hono } from 'hono'
import { getMimeType } from 'hono/utils/mime'

const compress = promisify(brotliCompress)
const worthCompressing = /^(text|application\/(json|manifest)|image\/svg)/

/** The services answer for themselves, also when they do not know an address. */
const ofTheBackend = /^\/(auth|rest|storage|functions|realtime)\//

/** The built app. Every address without a file ending is one of its pages, and opens index.html. */
export function serveSite(folder: string): (app: Hono) => void {
  const root = resolve(folder)
  const compressed = new Map<string, Promise<Buffer>>()

  return (app) =>
    app.get('*', async (request) => {
      const { path } = request.req
      if (ofTheBackend.test(path)) return request.notFound()

      const file = resolve(root, `.${extname(path) ? path : '/index.html'}`)
      const found = file.startsWith(root + sep) ? await stat(file).catch(() => undefined) : undefined
      if (!found?.isFile()) return request.notFound()

      const type = getMimeType(file) ?? 'application/octet-stream'
      const version = `"${found.mtimeMs.toString(36)}-${found.size.toString(36)}"`
      const headers: Record<string, string> = {
        'content-type': type,
        // The names of built files change with their content; everything else is asked for again.
        'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
        etag: version,
        vary: 'accept-encoding',
      }
      if (request.req.header('if-none-match') === version) return request.body(null, 304, headers)
      if (!worthCompressing.test(type) || !/\bbr\b/.test(request.req.header('accept-encoding') ?? '')) {
        return request.body(new Uint8Array(await readFile(file)), 200, headers)
      }

      const key = file + version
      const body = compressed.get(key) ?? readFile(file).then((content) => compress(content, quality))
      compressed.set(key, body)
      return request.body(new Uint8Array(await body), 200, { ...headers, 'content-encoding': 'br' })
    })
}

/** Nearly as small as the best, in a tenth of its time. */
const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }

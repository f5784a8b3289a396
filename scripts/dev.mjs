import { prepare } from './prepare.mjs'
import { serve } from './serve.mjs'

prepare()
const { createServer } = await import('vite')
const { RESPONSE_ALREADY_SENT } = await import('@hono/node-server/utils/response')
const vite = await createServer({ server: { middlewareMode: true } })

/** Vite answers for the sources on the backend's own address, and reloads what changes. */
await serve((app) =>
  app.all('*', ({ env, notFound }) => {
    return new Promise((resolve) => {
      env.outgoing.once('close', () => resolve(RESPONSE_ALREADY_SENT))
      vite.middlewares(env.incoming, env.outgoing, () => resolve(notFound()))
    })
  }),
)

import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { Hono } from 'hono'
import type { Backend } from '../Backend.ts'
import { functionSettings } from './functionSettings.ts'
import { runFunction } from './runFunction.ts'

/** Edge functions as /functions/v1, for whoever is signed in. */
export function functionsService(backend: Backend, seconds = 60): Hono {
  const { keys, project } = backend
  const app = new Hono()

  app.all('/:name/*', async (context) => {
    const token = context.req.header('authorization')?.replace(/^bearer\s+/i, '') ?? ''
    const claims = await keys.verify(token).catch(() => null)
    if (!claims?.role) return context.json({ code: 401, message: 'Invalid JWT' }, 401)

    const name = context.req.param('name')
    const file = resolve(project, 'functions', name, 'index.ts')
    if (!/^[a-z0-9][\w-]*$/i.test(name) || !existsSync(file)) {
      return context.json({ code: 'NOT_FOUND', message: 'Requested function was not found' }, 404)
    }

    try {
      return await runFunction(file, context.req.raw, functionSettings(backend), seconds)
    } catch (error) {
      console.error(`The function ${name} failed:`, error)
      return context.json({ code: 500, message: `The function ${name} failed: the server's log says why` }, 500)
    }
  })

  return app
}

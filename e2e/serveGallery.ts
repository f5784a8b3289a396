import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { serveSite } from '../backend/serveSite.ts'

/** Serves the page of all widgets. It is built when a test first opens it, once for all files of a run. */
export async function serveGallery(): Promise<{ address: string; close: () => void }> {
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-widgets-'))
  let site: Promise<ReturnType<typeof serveSite>> | undefined
  const server = createServer(async (request, response) => {
    site ??= buildGallery(folder)
    const answer = await site.catch((error) => void response.writeHead(500).end(String(error)))
    answer?.(request, response)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/widgets.html`,
    close() {
      server.closeAllConnections()
      server.close()
      rmSync(folder, { recursive: true })
    },
  }
}

async function buildGallery(folder: string) {
  await build({
    logLevel: 'warn',
    build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: 'widgets.html' } },
  })
  return serveSite(folder)
}

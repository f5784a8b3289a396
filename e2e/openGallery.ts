import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build } from 'vite'
import { afterAll } from 'vitest'
import { serveSite } from '../backend/serveSite.ts'
import { openApp } from './openApp.ts'

let address: Promise<string> | undefined
let close = () => {}
afterAll(() => close())

/** Opens the page of all widgets, which the app itself does not contain. */
export async function openGallery(): Promise<Page> {
  address ??= serveGallery()
  return openApp({ path: await address })
}

async function serveGallery(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-widgets-'))
  await build({
    logLevel: 'warn',
    build: { outDir: folder, emptyOutDir: true, rolldownOptions: { input: 'widgets.html' } },
  })
  const server = createServer(serveSite(folder))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  close = () => {
    server.closeAllConnections()
    server.close()
    rmSync(folder, { recursive: true })
  }
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/widgets.html`
}

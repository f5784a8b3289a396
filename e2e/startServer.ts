import type { TestProject } from 'vitest/node'
import { serveSite } from '../backend/serveSite.ts'
import { startApp } from '../backend/startApp.ts'
import { migratedDatabase } from '../backend/testing/migratedDatabase.ts'
import { buildWhenStale } from '../scripts/build.ts'
import { serveGallery } from './serveGallery.ts'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the app runs that all browser tests of a run share. */
    address: string
    /** The page of all widgets, which the app itself does not contain. */
    gallery: string
  }
}

export default async function startServer(project: TestProject): Promise<() => Promise<void>> {
  buildWhenStale()
  const app = await startApp({ copy: await migratedDatabase('supabase'), site: serveSite('dist') })
  const gallery = await serveGallery()
  project.provide('address', app.address())
  project.provide('gallery', gallery.address)
  return async () => {
    gallery.close()
    await app.close()
  }
}

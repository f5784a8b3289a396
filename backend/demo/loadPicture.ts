import { readFile } from 'node:fs/promises'
import type { ObjectStore } from '../storage/ObjectStore.ts'

/** Puts a drawn picture into the store. Its address there has no host, since the port may change. */
export async function loadPicture(store: ObjectStore, name: string, path: string): Promise<string> {
  const bytes = await readFile(new URL(`pictures/${name}.webp`, import.meta.url))
  await store.write(`${store.bucket}/${path}`, { type: 'image/webp', cacheControl: 'max-age=31536000', bytes })
  return `${store.adminSettings.r2_public_url}/${path}`
}

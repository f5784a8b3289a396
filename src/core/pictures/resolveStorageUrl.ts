import { backendSettings } from '../backend/backendSettings.ts'

const bucket = '/storage/v1/object/public/nuvra-storage/'

/** The full address of a stored picture. The reference may lack the host, or be only a path in the bucket. */
export function resolveStorageUrl(reference: string): string {
  if (/^https?:\/\//.test(reference)) return reference
  const { origin } = new URL(backendSettings.address)
  if (reference.startsWith('/storage/v1/')) return origin + reference
  return origin + bucket + encodeURI(reference.replace(/^\/+/, '').replace(/^nuvra-storage\//, ''))
}

import { backendSettings } from '../backend/backendSettings.ts'

const bucket = '/storage/v1/object/public/nuvra-storage/'

/** The address of a stored picture, whose reference may lack the host, or be no more than its place in the bucket. */
export function resolveStorageUrl(reference: string): string {
  if (/^https?:\/\//.test(reference)) return reference
  const { origin } = new URL(backendSettings.address)
  if (reference.startsWith('/storage/v1/')) return origin + reference
  return origin + bucket + encodeURI(reference.replace(/^\/+/, '').replace(/^nuvra-storage\//, ''))
}

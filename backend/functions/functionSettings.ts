import type { Backend } from '../Backend.ts'
import { ObjectStore } from '../storage/ObjectStore.ts'

/** What hosted projects give their functions, and where this machine keeps uploads. */
export function functionSettings(backend: Backend): Record<string, string> {
  const store = new ObjectStore(backend)
  return {
    SUPABASE_URL: backend.address(),
    SUPABASE_ANON_KEY: backend.keys.publicKey,
    SUPABASE_SERVICE_ROLE_KEY: backend.keys.serviceKey,
    R2_ENDPOINT: store.endpoint,
    S3_ENDPOINT: store.endpoint,
    S3_REGION: 'local',
    S3_BUCKET: store.bucket,
    S3_KEY: store.accessKeyId,
    S3_SECRET: store.secretAccessKey,
  }
}

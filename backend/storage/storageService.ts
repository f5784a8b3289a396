import { Hono } from 'hono'
import type { Backend } from '../Backend.ts'

/** Buckets and the S3-compatible object store as /storage/v1. */
export function storageService(_backend: Backend): Hono {
  return new Hono()
}

import { Hono } from 'hono'
import type { Backend } from '../Backend.ts'

/** Edge functions as /functions/v1. */
export function functionsService(_backend: Backend): Hono {
  return new Hono()
}

import { Hono } from 'hono'
import type { Backend } from '../Backend.ts'

/** Tables and functions of the database as /rest/v1. */
export function restService(_backend: Backend): Hono {
  return new Hono()
}

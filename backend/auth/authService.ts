import { Hono } from 'hono'
import type { Backend } from '../Backend.ts'

/** Accounts, sign-in, mailbox and the local Google page as /auth/v1. */
export function authService(_backend: Backend): Hono {
  return new Hono()
}

import { WebSocket } from 'ws'
import { type BackendClient, createBackendClient } from '../backend/BackendClient.ts'

// Node.js 20 has none of its own, and the client looks for it.
Object.assign(globalThis, { WebSocket })

/** A client of no backend: the test itself answers the requests. */
export const testClient = (answer?: typeof fetch): BackendClient =>
  createBackendClient('http://127.0.0.1:9', 'key', { global: { fetch: answer } })

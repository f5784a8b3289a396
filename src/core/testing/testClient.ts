import { WebSocket } from 'ws'
import { type BackendClient, createBackendClient } from '../backend/BackendClient.ts'

// Node.js 20 has no WebSocket of its own, but the backend's client needs one.
Object.assign(globalThis, { WebSocket })

/** A client without a backend: the test itself answers the requests. */
export const testClient = (answer?: typeof fetch): BackendClient =>
  createBackendClient('http://127.0.0.1:9', 'key', { global: { fetch: answer } })

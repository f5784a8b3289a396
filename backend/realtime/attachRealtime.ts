import type { Server } from 'node:http'
import type { Backend } from '../Backend.ts'

/** Changes of the published tables over a websocket, as /realtime/v1/websocket. */
export async function attachRealtime(_backend: Backend, _server: Server): Promise<() => void> {
  return () => {}
}

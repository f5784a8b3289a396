import type { Server } from 'node:http'
import { WebSocketServer } from 'ws'
import type { Backend } from '../Backend.ts'
import { ChangeFeed } from './ChangeFeed.ts'
import { Connection } from './Connection.ts'

/** Changes of the published tables over a websocket, as /realtime/v1/websocket. */
export async function attachRealtime({ database, keys }: Backend, server: Server): Promise<() => void> {
  const feed = await ChangeFeed.start(database)
  const connections = new Set<Connection>()
  await database.pg.listen('session_ended', (id) => {
    for (const connection of connections) connection.endSession(id)
  })

  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1024 * 1024 })
  server.on('upgrade', async (request, socket, head) => {
    socket.on('error', () => socket.destroy())
    const refuse = (status: string) => socket.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`)
    const [path, query] = (request.url ?? '').split('?')
    if (path !== '/realtime/v1/websocket') return refuse('404 Not Found')
    const isKnown = await keys.callerWith(new URLSearchParams(query).get('apikey') ?? '').then(
      () => true,
      () => false,
    )
    if (!isKnown) return refuse('401 Unauthorized')
    sockets.handleUpgrade(request, socket, head, (client) => {
      const connection = new Connection(client, keys, feed)
      connections.add(connection)
      client.on('close', () => connections.delete(connection))
    })
  })

  return () => {
    for (const client of sockets.clients) client.terminate()
    sockets.close()
  }
}

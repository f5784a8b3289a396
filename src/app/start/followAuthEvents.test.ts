import { expect, test, vi } from 'vitest'
import WebSocket from 'ws'
import { createBackendClient } from '../../core/services/BackendClient.ts'
import { forgetAtSessionEnd, openSession } from '../../core/state/session.ts'

const sessionOf = (id: string) => JSON.stringify({ user: { id } })

test.each([
  ['lina', 1],
  ['karim', 0],
])('where karim was signed in, a link that signs in %s makes the device forget %i user', async (newcomer, times) => {
  vi.stubGlobal('location', new URL('http://app.example/signin-callback?for=confirm&code=1'))
  vi.stubGlobal('localStorage', { getItem: () => sessionOf('karim') })
  vi.stubGlobal('addEventListener', () => {})
  vi.stubGlobal('WebSocket', WebSocket)
  vi.spyOn(console, 'info').mockReturnValue()
  const { followAuthEvents } = await import('./followAuthEvents.ts')
  const client = createBackendClient('http://app.example', 'key')
  openSession(client)
  const forget = vi.fn()
  forgetAtSessionEnd(forget)
  const events = vi.spyOn(client.auth, 'onAuthStateChange')
  followAuthEvents(client)

  events.mock.calls[0]?.[0]('SIGNED_IN', JSON.parse(sessionOf(newcomer)))
  expect(forget).toHaveBeenCalledTimes(times)
})

import { backendSettings } from '../../core/backend/backendSettings.ts'
import { presentSession } from '../../core/backend/session.ts'
import { chatPollingCell } from '../../core/chat/ChatPolling.ts'
import { storedSession } from '../../core/people/storedSession.ts'

/** When the page is closed, tells the backend that its chat room is closed too. */
export function leaveChatAtClose(): void {
  addEventListener('pagehide', leaveChat)
}

/** Uses `fetch`, since a call of the backend's client would be cut off, or find the session gone. */
export function leaveChat(): void {
  const { speed, sessionId } = presentSession.store().get(chatPollingCell)
  const token = storedSession()?.accessToken
  if (speed === 'off' || !token) return
  const { address, key } = backendSettings
  void fetch(`${address}/rest/v1/rpc/unregister_chat_session`, {
    method: 'POST',
    keepalive: true,
    headers: { apikey: key, authorization: `Bearer ${token}`, 'content-type': 'application/json' },
    body: JSON.stringify({ p_session_id: sessionId }),
  }).catch(() => undefined)
}

import { isRow } from '../backend/row.ts'
import { forgetAtSessionEnd } from '../backend/session.ts'
import { preferences } from '../device/preferences.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { type Decision, decisionKinds } from './decisions.ts'

const key = 'untold_decisions'

/**
 * The user's decisions of which the other side may not have heard yet. The device keeps them, since the app may be
 * closed before the network is back.
 */
export const untoldDecisions = {
  all(): Decision[] {
    try {
      const stored: unknown = JSON.parse(preferences.get(key) ?? '[]')
      return Array.isArray(stored) ? stored.filter(isDecision) : []
    } catch (error) {
      log(`[untoldDecisions] Load failed: ${errorText(error)}`)
      return []
    }
  },

  /** The same decision as it was last sent: its reason may have been corrected after a lost answer. */
  latest: (decision: Decision): Decision => untoldDecisions.all().find((other) => isSame(other, decision)) ?? decision,

  add(decision: Decision): void {
    preferences.set(key, JSON.stringify([...others(decision), decision]))
  },

  remove(decision: Decision): void {
    const left = others(decision)
    if (left.length) preferences.set(key, JSON.stringify(left))
    else preferences.remove(key)
  },
}

const isDecision = (stored: unknown): stored is Decision =>
  isRow(stored) && typeof stored.bookingId === 'string' && Object.hasOwn(decisionKinds, String(stored.kind))

const isSame = (one: Decision, other: Decision) => one.kind === other.kind && one.bookingId === other.bookingId

const others = (decision: Decision) => untoldDecisions.all().filter((other) => !isSame(other, decision))

forgetAtSessionEnd(() => void preferences.remove(key))

import { useState } from 'react'

/** Which decision of a booking's card runs just now: its button is busy, and the card's others rest. */
export function useDecision() {
  const [running, setRunning] = useState<string>()

  async function decide(decision: string, step: () => Promise<unknown>): Promise<void> {
    if (running) return
    setRunning(decision)
    try {
      await step()
    } finally {
      setRunning(undefined)
    }
  }
  return [running, decide] as const
}

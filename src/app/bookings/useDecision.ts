import { useState } from 'react'

/** Which decision of a booking's card is being sent. Meanwhile another tap on the card's buttons does nothing. */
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

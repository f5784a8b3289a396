import { backGesture } from '../navigation/backGesture.ts'
import { returnVisit } from './returnVisit.ts'

const placeKey = 'place_before_google'
const answerKey = 'answer_of_google'

/** The browser forgets its oldest pages beyond this number, and `history.length` stays there. */
const mostEntries = 50
/** How long a step back may take before the app goes on without it. */
const patience = 3000

/**
 * Keeps Google's pages out of the way of the back gesture: they would stay in the browser's history, between the app
 * and what was there before it. So the page to which they lead back first goes back to the entry on which the app
 * stood, and is opened there again, in the app's own place.
 */
export const googleDetour = {
  begin(): void {
    // The answer to an earlier try must not open any more.
    take(answerKey)
    keep(placeKey, String(backGesture.goAway()))
  },

  /** Call when Google's page could not be opened. */
  cancel: () => backGesture.comeBack(),

  /** Await this before anything else is done: the browser may be on its way to the other page. */
  async end(): Promise<void> {
    if (returnVisit.isUnderWay()) await stepBack()
    // The browser may show the app's page again as it was, without loading it.
    addEventListener('pageshow', openAnswer)
    if (openAnswer()) await new Promise((resolve) => setTimeout(resolve, patience))
  },
}

/**
 * Goes back to where the app stood, if that is known. Otherwise the answer is handled on this page, and is not kept.
 */
async function stepBack(): Promise<void> {
  const place = Number(take(placeKey))
  const steps = history.length - place
  const isFromGoogle = returnVisit.purpose === 'google' || returnVisit.purpose === 'admin'
  if (place && isFromGoogle && steps > 0 && history.length < mostEntries && keep(answerKey, location.href)) {
    history.go(-steps)
    await new Promise((resolve) => setTimeout(resolve, patience))
  }
  take(answerKey)
}

function openAnswer(): boolean {
  const answer = take(answerKey)
  if (answer) location.replace(answer)
  return answer !== null
}

/** Returns false where the browser stores nothing: Google's pages then stay in the history. */
function keep(key: string, text: string): boolean {
  try {
    sessionStorage.setItem(key, text)
    return true
  } catch {
    return false
  }
}

function take(key: string): string | null {
  try {
    const text = sessionStorage.getItem(key)
    sessionStorage.removeItem(key)
    return text
  } catch {
    return null
  }
}

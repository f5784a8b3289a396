import { backGesture } from '../navigation/backGesture.ts'
import { returnVisit } from './returnVisit.ts'

const placeKey = 'place_before_google'
const answerKey = 'answer_of_google'

/** The browser forgets the oldest pages beyond these, and counts no further. */
const mostEntries = 50
/** So long a step back may take before the app goes on without it. */
const patience = 3000

/**
 * Google's pages would stay in the browser's history, where the back gesture passes through them on its way out of the
 * app. So the page that they lead back to first steps back to where the app stood, and is opened there once more, in the
 * app's own place.
 */
export const googleDetour = {
  begin(): void {
    // What an earlier try has brought must not open any more.
    take(answerKey)
    keep(placeKey, String(backGesture.goAway()))
  },

  /** Google's page could not be opened. */
  cancel: () => backGesture.comeBack(),

  /** To be awaited before anything else is done: the browser may be on its way to the other page. */
  async end(): Promise<void> {
    if (returnVisit.isUnderWay()) await stepBack()
    // The browser may show the app's page again as it was, without loading it.
    addEventListener('pageshow', openAnswer)
    if (openAnswer()) await new Promise((resolve) => setTimeout(resolve, patience))
  },
}

/** Leads to where the app stood, if that is known. Otherwise the answer is followed here, and none is kept. */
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

/** False where the browser keeps nothing: then Google's pages stay where they are. */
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

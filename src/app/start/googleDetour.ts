import { preferences } from '../../core/device/preferences.ts'
import { backGesture } from '../navigation/backGesture.ts'
import { googlePurposeKey, returnVisit } from './returnVisit.ts'
import { tabNotes } from './tabNotes.ts'

const placeKey = 'place_before_google'
const answerNameKey = 'name_of_google_answer'

/** The browser forgets its oldest pages beyond this number, and `history.length` stays there. */
const mostEntries = 50
/** How long a step back may take before the app goes on without it. */
const patience = 3000

/**
 * Keeps Google's pages out of the way of the back gesture: they would stay in the browser's history, between the app
 * and what was there before it. So the page to which they lead back first goes back to the entry on which the app
 * stood, and is opened there again, in the app's own place.
 *
 * Meanwhile Google's answer lies on the device: Firefox shows the app's page again with the `sessionStorage` that it had
 * when it was left. Only this tab knows the answer's name, so that no other one signs in with it.
 */
export const googleDetour = {
  begin(purpose: 'google' | 'admin'): void {
    tabNotes.set(googlePurposeKey, purpose)
    // The answer to an earlier try must not open any more.
    takeAnswer()
    tabNotes.set(answerNameKey, `answer_of_google_${crypto.randomUUID()}`)
    tabNotes.set(placeKey, String(backGesture.goAway()))
  },

  /** Call when Google's page could not be opened. */
  cancel: () => backGesture.comeBack(),

  /** Await this before anything else is done: the browser may be on its way to the other page. */
  async end(): Promise<void> {
    if (returnVisit.isUnderWay()) await stepBack()
    // The browser may show the app's page again as it was, without loading it. Firefox then names the entry on which it
    // was left, not the one to which it has gone: the back gesture would step down from there, out of the app.
    addEventListener('pageshow', (event) => openAnswer() && event.stopImmediatePropagation())
    if (openAnswer()) await new Promise((resolve) => setTimeout(resolve, patience))
  },
}

/**
 * Goes back to where the app stood, if that is known. Otherwise the answer is handled on this page, and is not kept.
 */
async function stepBack(): Promise<void> {
  const place = Number(tabNotes.get(placeKey))
  tabNotes.set(placeKey, '')
  const steps = history.length - place
  const isFromGoogle = returnVisit.purpose === 'google' || returnVisit.purpose === 'admin'
  if (place && isFromGoogle && steps > 0 && history.length < mostEntries && keepAnswer()) {
    history.go(-steps)
    await new Promise((resolve) => setTimeout(resolve, patience))
  }
  takeAnswer()
}

function openAnswer(): boolean {
  const answer = takeAnswer()
  if (answer) location.replace(answer)
  return answer !== null
}

function keepAnswer(): boolean {
  const name = tabNotes.get(answerNameKey)
  return name !== '' && preferences.set(name, location.href)
}

function takeAnswer(): string | null {
  const name = tabNotes.get(answerNameKey)
  const answer = preferences.get(name)
  if (answer) preferences.remove(name)
  return answer
}

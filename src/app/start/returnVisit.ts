import type { ReturnPurpose } from '../../core/people/SupabaseAuthService.ts'

const path = '/signin-callback'

/** Where the app was opened: the backend's client takes the code out of the address as soon as it has redeemed it. */
const arrival = new URL(location.href)
const codeIn = (address: URL) => address.searchParams.get('code')

/** The visit of somebody who comes from Google's page or from a link in a mail. */
export const returnVisit = {
  purpose: purposeOf(arrival.searchParams.get('for')),
  error: arrival.searchParams.get('error_code') ?? arrival.searchParams.get('error'),

  /** As long as this is so, the callback page alone decides what a sign-in means. */
  isUnderWay: () => location.pathname === path,

  /** Nothing to redeem, and no word why: the page was loaded anew, or the address kept. */
  isEmpty: () => !codeIn(arrival) && !returnVisit.error,

  /** Whether the client has taken the code out of the address. One that it cannot redeem stays there. */
  isCodeTaken: () => codeIn(arrival) !== null && codeIn(new URL(location.href)) === null,

  end(): void {
    history.replaceState(history.state, '', '/')
  },
}

function purposeOf(text: string | null): ReturnPurpose {
  return text === 'google' || text === 'admin' || text === 'reset' ? text : 'confirm'
}

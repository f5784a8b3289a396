import type { ReturnPurpose } from '../../core/people/SupabaseAuthService.ts'

const path = '/signin-callback'
const { searchParams: brought } = new URL(location.href)

/** What the address of the page says, when the user comes from Google's page or from a link in a mail. */
export const returnVisit = {
  purpose: purposeOf(brought.get('for')),
  /** Signs the user in, once, and only in the browser in which the link was asked for. */
  code: brought.get('code'),
  error: brought.get('error_code') ?? brought.get('error'),

  /** While this is true, the callback page alone decides what a sign-in means. */
  isUnderWay: () => location.pathname === path,

  end(): void {
    history.replaceState(history.state, '', '/')
  },
}

function purposeOf(text: string | null): ReturnPurpose {
  return text === 'google' || text === 'admin' || text === 'reset' ? text : 'confirm'
}

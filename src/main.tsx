/*
 * Starts the app: finishes a possible sign-in detour, readies styles and stored data, opens the
 * session, sets up the app-wide followers, chooses the first page and renders. The awaited steps
 * run one after another, and React draws nothing until they are done. If a step throws, the rest
 * is skipped and an error view appears instead.
 */
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import './app/theme/fonts.css'
import './app/theme/theme.css'
import { dropHastyTaps } from './app/dropHastyTaps.ts'
import { AppErrorBoundary, logOtherErrors } from './app/errors/AppErrorBoundary.tsx'
import { AppErrorView } from './app/errors/AppErrorView.tsx'
import { SnackBarHost } from './app/messages/SnackBarHost.tsx'
import { backGesture } from './app/navigation/backGesture.ts'
import { followTitle } from './app/navigation/followTitle.ts'
import { canGoBack, goBack } from './app/navigation/goBack.ts'
import { keepPages } from './app/navigation/keptPages.ts'
import { LayerStack } from './app/navigation/LayerStack.tsx'
import { leavePagesOfEndedSessions, replaceAllPages } from './app/navigation/openPages.ts'
import { openPagesFrom } from './app/navigation/pageContent.ts'
import { announceDownloads } from './app/shell/announceDownloads.ts'
import { appUpdate } from './app/start/appUpdate.ts'
import { endBesideText } from './app/start/endBesideText.ts'
import { followAuthEvents } from './app/start/followAuthEvents.ts'
import { followOwnRecord } from './app/start/followOwnRecord.ts'
import { googleDetour } from './app/start/googleDetour.ts'
import { keepFieldInSight } from './app/start/keepFieldInSight.ts'
import { leaveChatAtClose } from './app/start/leaveChatAtClose.ts'
import { returnVisit } from './app/start/returnVisit.ts'
import { applyStyles } from './app/theme/applyStyles.ts'
import { followTheme } from './app/theme/followTheme.ts'
import { askAgainForPictures } from './app/widgets/pictures/askAgainForPictures.ts'
import { createBackendClient } from './core/backend/BackendClient.ts'
import { backendSettings } from './core/backend/backendSettings.ts'
import { openSession } from './core/backend/session.ts'
import { deletedBookings } from './core/bookings/DeletedBookingsCache.ts'
import { markerCache } from './core/houses/MarkerCache.ts'
import { MapThemeService } from './core/maps/MapThemeService.ts'
import { errorText } from './core/tools/attempt.ts'

import { pages } from './pages.ts'

const place = document.getElementById('root')
if (!place) throw new Error('index.html has no place for the app')
/**
 * Made before the try block, so that the catch block can draw the error view into the same root.
 */
const root = createRoot(place)

try {
  logOtherErrors()
  dropHastyTaps()
  // Awaited before the client is created, so that the detour is over when the session opens.
  await googleDetour.end()
  await applyStyles()
  // The two loads do not depend on each other and run together. If either fails, startup ends in
  // the catch block.
  await Promise.all([markerCache.init(), deletedBookings.load()])
  MapThemeService.load()
  // The session and the follower of auth events must share this one client.
  const client = createBackendClient(backendSettings.address, backendSettings.key)
  openSession(client)
  followAuthEvents(client)
  followOwnRecord()
  followTheme()

  announceDownloads()
  openPagesFrom(pages)
  keepPages(pages)
  leavePagesOfEndedSessions()
  leaveChatAtClose()
  keepFieldInSight()
  endBesideText()
  askAgainForPictures()
  followTitle()
  backGesture.start(canGoBack, goBack)
  // Requested before the render and not awaited. A return visit under way begins at its own page,
  // any other start at the splash screen.
  void replaceAllPages(returnVisit.isUnderWay() ? 'linkReturn' : 'splash')
  root.render(
    <StrictMode>
      <AppErrorBoundary>
        <LayerStack />
      </AppErrorBoundary>
      <SnackBarHost />
    </StrictMode>,
  )
  void appUpdate.start()
} catch (error) {
  // Retrying reloads the whole page, because module code runs only once per load. Errors from
  // components that render later go to the error boundary instead.
  root.render(<AppErrorView message={errorText(error)} onRetry={() => location.reload()} />)
}

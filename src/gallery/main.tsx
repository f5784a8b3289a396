/*
 * Starts the widget gallery inside the app's own frame. It sets up taps, session, theme, page
 * table and back gesture, adds the gallery as a layer, and then renders the layer stack with the
 * snack bars.
 */
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import '../app/theme/fonts.css'
import '../app/theme/theme.css'
import { dropHastyTaps } from '../app/dropHastyTaps.ts'
import { SnackBarHost } from '../app/messages/SnackBarHost.tsx'
import { backGesture } from '../app/navigation/backGesture.ts'
import { canGoBack, goBack } from '../app/navigation/goBack.ts'
import { LayerStack } from '../app/navigation/LayerStack.tsx'
import { layers } from '../app/navigation/layers.ts'
import { openPagesFrom } from '../app/navigation/pageContent.ts'
import { followTheme } from '../app/theme/followTheme.ts'
import { createBackendClient } from '../core/backend/BackendClient.ts'
import { backendSettings } from '../core/backend/backendSettings.ts'
import { openSession } from '../core/backend/session.ts'
import { pages } from '../pages.ts'
import { WidgetGallery } from './WidgetGallery.tsx'

// The frame of the app around a page that only the development server has: the build starts from index.html alone.
const place = document.getElementById('root')
if (!place) throw new Error('widgets.html has no place for the gallery')
dropHastyTaps()
// Comes before the first render, so that a widget which needs the session finds it open.
openSession(createBackendClient(backendSettings.address, backendSettings.key))
followTheme()
openPagesFrom(pages)
backGesture.start(canGoBack, goBack)
// Added directly as a layer, since the page table has no entry for the gallery. Nothing waits for
// a result from it, so handOver is empty.
layers.add({ kind: 'page', entrance: 'none', content: <WidgetGallery />, handOver: () => {} })
createRoot(place).render(
  <StrictMode>
    <LayerStack />
    <SnackBarHost />
  </StrictMode>,
)

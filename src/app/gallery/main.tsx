import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import '../theme/fonts.css'
import '../theme/theme.css'
import { backendSettings } from '../../core/backendSettings.ts'
import { createBackendClient } from '../../core/services/BackendClient.ts'
import { openSession } from '../../core/state/session.ts'
import { SnackBarHost } from '../messages/SnackBarHost.tsx'
import { backGesture } from '../navigation/backGesture.ts'
import { canGoBack, goBack } from '../navigation/goBack.ts'
import { LayerStack } from '../navigation/LayerStack.tsx'
import { layers } from '../navigation/layers.ts'
import { followTheme } from '../theme/followTheme.ts'
import { WidgetGallery } from './WidgetGallery.tsx'

// The frame of the app around a page that only the development server has: the build starts from index.html alone.
const place = document.getElementById('root')
if (!place) throw new Error('widgets.html has no place for the gallery')
openSession(createBackendClient(backendSettings.address, backendSettings.key))
followTheme()
backGesture.start(canGoBack, goBack)
layers.add({ kind: 'page', entrance: 'none', content: <WidgetGallery />, handOver: () => {} })
createRoot(place).render(
  <StrictMode>
    <LayerStack />
    <SnackBarHost />
  </StrictMode>,
)

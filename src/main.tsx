import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import './app/theme/fonts.css'
import './app/theme/theme.css'
import { backGesture } from './app/navigation/backGesture.ts'
import { canGoBack, goBack } from './app/navigation/goBack.ts'
import { leavePagesOfEndedSessions, replaceAllPages } from './app/navigation/openPages.ts'
import { AppRoot } from './app/root/AppRoot.tsx'
import { followKeyboard } from './app/root/followKeyboard.ts'
import { applyPalette } from './app/theme/applyPalette.ts'
import { createBackendClient } from './core/services/BackendClient.ts'
import { openSession } from './core/state/session.ts'

openSession(createBackendClient(location.origin, 'key'))
applyPalette('light')
followKeyboard()
backGesture.start(canGoBack, goBack)
leavePagesOfEndedSessions()
const place = document.getElementById('root')
if (place)
  createRoot(place).render(
    <StrictMode>
      <AppRoot />
    </StrictMode>,
  )
replaceAllPages('splash')

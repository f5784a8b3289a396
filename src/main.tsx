import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import './app/theme/fonts.css'
import './app/theme/theme.css'
import { applyPalette } from './app/theme/applyPalette.ts'

applyPalette('light')
const place = document.getElementById('root')
if (place) createRoot(place).render(<StrictMode>تافيلو Tavelo</StrictMode>)

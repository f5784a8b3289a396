import type { Page } from 'playwright-core'
import { inject } from 'vitest'
import { openApp } from './openApp.ts'

export const openGallery = (): Promise<Page> => openApp({ path: inject('gallery') })

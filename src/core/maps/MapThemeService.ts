import { atom } from 'jotai/vanilla'
import { deviceStore } from '../device/deviceStore.ts'
import { preferences } from '../device/preferences.ts'
import { log } from '../tools/log.ts'

const themes = ['day', 'night', 'cyberpunk'] as const
export type MapTheme = (typeof themes)[number]

const key = 'map_theme_mode'

const stateCell = atom<MapTheme>('day')
/** The colours of all maps, which the user chooses apart from the app's theme. Read this cell from `deviceStore`. */
export const mapThemeCell = atom((get) => get(stateCell))

export const MapThemeService = {
  /** Reads the stored theme. Call before the first map is drawn. */
  load(): void {
    const stored = preferences.get(key)
    const theme = themes.find((name) => name === stored) ?? 'day'
    deviceStore.set(stateCell, theme)
    log(`MapThemeService: Loaded ${theme}`)
  },

  cycleTheme(): void {
    const place = themes.indexOf(deviceStore.get(stateCell))
    const next = themes[(place + 1) % themes.length] ?? 'day'
    if (preferences.set(key, next)) log(`MapThemeService: Saved ${next}`)
    deviceStore.set(stateCell, next)
  },
}

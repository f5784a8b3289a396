import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { Readings } from '../tools/Readings.ts'
import type { AppConfig } from './AppConfig.ts'
import { configServiceCell, type SupabaseConfigService } from './SupabaseConfigService.ts'

const configCell = atom<AppConfig | undefined>(undefined)

const pause = 180_000

/** Keeps the platform's settings up to date. A failed request keeps the known ones. */
export class ConfigController {
  private readonly readings = new Readings()

  constructor(
    private readonly store: Store,
    private readonly service: SupabaseConfigService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the settings now and every three minutes, until the returned function is called. */
  follow(): () => void {
    void this.reload()
    return every(pause, () => void this.reload(), this.ended)
  }

  /**
   * Reads the settings again, and returns whether there was an answer. Answers to earlier requests are dropped, since
   * an admin may just have changed the settings.
   */
  async reload(): Promise<boolean> {
    this.readings.outdate()
    const isNews = this.readings.begin()
    const config = await this.service.loadConfig().catch(() => undefined) // the service has logged it
    if (config && isNews() && !this.ended.aborted) this.store.set(configCell, config)
    return config !== undefined
  }
}

export const configControllerCell = atom(
  (get) => new ConfigController(get(storeCell), get(configServiceCell), get(sessionEndCell)),
)

/** The platform's settings; `undefined` until they have been read. They are kept up to date while this is watched. */
export const adminSettingsStreamCell = atom(
  (get) => get(configCell),
  (get) => get(configControllerCell).follow(),
)
adminSettingsStreamCell.onMount = (follow) => follow()

/** True while everything is free for everybody. Paid time stands still then. */
export const freeModeCell = atom((get) => get(adminSettingsStreamCell)?.freeMode ?? false)
/** When free mode began; `null` while it is off. */
export const freeModeActivatedAtCell = atom((get) =>
  get(freeModeCell) ? (get(adminSettingsStreamCell)?.freeModeActivatedAt ?? null) : null,
)

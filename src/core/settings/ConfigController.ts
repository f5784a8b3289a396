import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { Readings } from '../tools/Readings.ts'
import type { AppConfig } from './AppConfig.ts'
import { configServiceCell, type SupabaseConfigService } from './SupabaseConfigService.ts'

const configCell = atom<AppConfig | undefined>(undefined)

const pause = 180_000
/** An owner may be waiting for the account to which he has to pay. */
const pauseWhileUnknown = 15_000

/** Keeps the platform's settings up to date. A failed request keeps the known ones. */
export class ConfigController {
  private readonly readings = new Readings()

  constructor(
    private readonly store: Store,
    private readonly service: SupabaseConfigService,
    private readonly ended: AbortSignal,
  ) {}

  /** Reads the settings now and every three minutes, more often until they are known. The result ends this. */
  follow(): () => void {
    void this.reload()
    const stops = [
      every(pause, () => void this.reload(), this.ended),
      every(pauseWhileUnknown, () => void (this.store.get(configCell) || this.load()), this.ended),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }

  /**
   * Reads the settings again, and returns whether there was an answer. Answers to earlier requests are dropped, since
   * an admin may just have changed the settings.
   */
  reload(): Promise<boolean> {
    this.readings.outdate()
    return this.load()
  }

  private async load(): Promise<boolean> {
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

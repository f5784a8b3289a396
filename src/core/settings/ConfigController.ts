import { atom } from 'jotai/vanilla'
import { type Store, sessionEndCell, storeCell } from '../backend/session.ts'
import { every } from '../device/every.ts'
import { Readings } from '../tools/Readings.ts'
import type { AppConfig } from './AppConfig.ts'
import { configServiceCell, type SupabaseConfigService } from './SupabaseConfigService.ts'

const configCell = atom<AppConfig | undefined>(undefined)

const pause = 180_000

/** Keeps up with the platform's settings. A failed reading leaves those that are known. */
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
   * Reads the settings anew, and answers whether the backend has told them. Answers to earlier requests are dropped, since
   * an admin may just have changed them.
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

/** The platform's settings, none until they have been read once. They keep up while somebody watches. */
export const adminSettingsStreamCell = atom(
  (get) => get(configCell),
  (get) => get(configControllerCell).follow(),
)
adminSettingsStreamCell.onMount = (follow) => follow()

/** Everything is free for everybody, and paid time stands still. */
export const freeModeCell = atom((get) => get(adminSettingsStreamCell)?.freeMode ?? false)
/** Since when; none while it is off. */
export const freeModeActivatedAtCell = atom((get) =>
  get(freeModeCell) ? (get(adminSettingsStreamCell)?.freeModeActivatedAt ?? null) : null,
)

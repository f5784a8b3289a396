import { useAtomValue, useStore } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import type { AdminSettings } from '../../../core/settings/AdminSettings.ts'
import { adminSettingsRepositoryCell } from '../../../core/settings/AdminSettingsRepository.ts'
import type { AppConfig } from '../../../core/settings/AppConfig.ts'
import { adminSettingsStreamCell, configControllerCell } from '../../../core/settings/ConfigController.ts'
import { attempt } from '../../../core/tools/attempt.ts'

export type EditedSettings = Omit<AdminSettings, 'baridiMobNameAr' | 'supabaseBucket' | 'r2PublicUrl'>

export interface SettingsEditor {
  /** What the page shows: what was typed, else what is stored. */
  readonly settings: EditedSettings
  readonly change: (changed: Partial<EditedSettings>) => void
  /** Forgets what was typed or switched: what is stored shows again. */
  readonly forget: (...fields: (keyof EditedSettings)[]) => void
  /** Reads what is stored. Answers whether it came. */
  readonly load: () => Promise<boolean>
  /** The same for a pull, which also replaces what was typed. */
  readonly reload: () => Promise<void>
}

/** What this app knows of the settings before the page has read them. */
const fromConfig = (config: AppConfig | undefined): EditedSettings => ({
  ccpNumber: config?.ccpNumber ?? '',
  ccpNameEn: config?.ccpName ?? '',
  ccpNameAr: config?.ccpNameAr ?? '',
  ccpKey: config?.ccpKey ?? '',
  baridiMobNumber: config?.baridiMobNumber ?? '',
  baridiMobName: config?.baridiMobName ?? '',
  latestVersion: '',
  apkDownloadUrl: '',
  forceUpdateMessage: '',
  isForceUpdate: config?.forceUpdate ?? false,
  freeMode: config?.freeMode ?? false,
})

/** The settings as an admin edits them. What he has typed stays until it is stored, or until he pulls the page down. */
export function useAdminSettings(): SettingsEditor {
  const store = useStore()
  const config = useAtomValue(adminSettingsStreamCell)
  const [stored, setStored] = useState<AdminSettings>()
  const [typed, setTyped] = useState<Partial<EditedSettings>>({})

  const load = useCallback(async () => {
    const settings = await attempt('Failed to load admin settings: ', () =>
      store.get(adminSettingsRepositoryCell).loadPublicSettings(),
    )
    if (settings) setStored(settings)
    return settings !== undefined
  }, [store])
  useEffect(() => void load(), [load])

  return {
    settings: { ...fromConfig(config), ...stored, ...typed },
    change: (changed) => setTyped((before) => ({ ...before, ...changed })),
    forget: (...fields) =>
      setTyped((before) => {
        const kept = { ...before }
        for (const field of fields) delete kept[field]
        return kept
      }),
    load,
    async reload() {
      if (await load()) setTyped({})
      void store.get(configControllerCell).reload()
    },
  }
}

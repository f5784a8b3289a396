import { useAtomValue, useStore } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import type { AdminSettings } from '../../../core/settings/AdminSettings.ts'
import { adminSettingsRepositoryCell } from '../../../core/settings/AdminSettingsRepository.ts'
import { adminSettingsStreamCell, configControllerCell } from '../../../core/settings/ConfigController.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import { Readings } from '../../../core/tools/Readings.ts'

export type EditedSettings = Omit<AdminSettings, 'baridiMobNameAr' | 'supabaseBucket' | 'r2PublicUrl'>

export interface SettingsEditor {
  /** What the page shows: what was typed, else what is stored. */
  readonly settings: EditedSettings
  readonly change: (changed: Partial<EditedSettings>) => void
  /** Forgets what was typed or switched: what is stored shows again. */
  readonly forget: (...fields: (keyof EditedSettings)[]) => void
  /** Reads what is stored. Answers whether it came. */
  readonly load: () => Promise<boolean>
}

/** The settings as an admin edits them. What the admin has typed stays until it is stored, or the page is pulled down. */
export function useAdminSettings() {
  const store = useStore()
  const config = useAtomValue(adminSettingsStreamCell)
  const [stored, setStored] = useState<AdminSettings>()
  const [typed, setTyped] = useState<Partial<EditedSettings>>({})
  const [hasFailed, setHasFailed] = useState(false)
  const [readings] = useState(() => new Readings())

  const load = useCallback(async () => {
    const isNews = readings.begin()
    const settings = await attempt('Failed to load admin settings: ', () =>
      store.get(adminSettingsRepositoryCell).loadPublicSettings(),
    )
    if (isNews()) {
      if (settings) setStored(settings)
      setHasFailed(!settings)
    }
    return settings !== undefined
  }, [store, readings])
  // Every app reads its settings again from time to time: then another admin may also have changed what stands here.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the settings of the app only tell when to read
  useEffect(() => void load(), [load, config])

  /** None until the settings were read: built-in values or empty fields would be taken for those that are stored. */
  const editor: SettingsEditor | undefined = stored && {
    settings: { ...stored, ...typed },
    change: (changed) => setTyped((before) => ({ ...before, ...changed })),
    forget: (...fields) =>
      setTyped((before) => {
        const kept = { ...before }
        for (const field of fields) delete kept[field]
        return kept
      }),
    load,
  }
  return {
    editor,
    hasFailed,
    /** For a pull, which also replaces what was typed. */
    async reload(): Promise<void> {
      if (await load()) setTyped({})
      void store.get(configControllerCell).reload()
    },
  }
}

import { useAtomValue, useStore } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import { useComingIntoView } from '../../../app/useComingIntoView.ts'
import type { AdminSettings } from '../../../core/settings/AdminSettings.ts'
import { adminSettingsRepositoryCell } from '../../../core/settings/AdminSettingsRepository.ts'
import { adminSettingsStreamCell, configControllerCell } from '../../../core/settings/ConfigController.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import { Readings } from '../../../core/tools/Readings.ts'
import { plainDigits } from '../../../core/tools/readNumbers.ts'

export type EditedSettings = Omit<AdminSettings, 'baridiMobNameAr' | 'supabaseBucket' | 'r2PublicUrl'>
type Changes = Partial<EditedSettings>

export interface SettingsEditor {
  /** What the page shows: what was typed, else what is stored. */
  readonly settings: EditedSettings
  /** Only what this admin has typed or switched. A save writes nothing else, since another admin may have changed it. */
  readonly typed: Changes
  readonly change: (changed: Changes) => void
  /** Call after a save with what is stored then: it shows, in place of the typed fields that were `sent`. */
  readonly settle: (stored: AdminSettings, sent: Changes) => void
  /** Call after a save without an answer: what was `sent` may have arrived, so that even the words before are a change. */
  readonly doubt: (sent: Changes) => void
  /** Forgets a switch that could not be stored: it shows how things are. */
  readonly forget: (field: keyof EditedSettings) => void
  /** Reads what is stored. */
  readonly load: () => Promise<boolean>
}

interface Draft {
  readonly typed: Changes
  /** What stood in these fields until he typed: who takes a slip of his finger back has changed nothing. */
  readonly before: Changes
}

const without = (changes: Changes, isGone: (field: keyof EditedSettings, value: unknown) => boolean): Changes =>
  Object.fromEntries(Object.entries(changes).filter(([field, value]) => !isGone(field as keyof EditedSettings, value)))

/** As a number is stored. */
const plain = (value: unknown) => (typeof value === 'string' ? plainDigits(value.trim()) : value)

/** The settings as an admin edits them. What the admin has typed stays until it is stored, or the page is pulled down. */
export function useAdminSettings() {
  const store = useStore()
  const config = useAtomValue(adminSettingsStreamCell)
  const [stored, setStored] = useState<AdminSettings>()
  const [{ typed }, setDraft] = useState<Draft>({ typed: {}, before: {} })
  const [hasFailed, setHasFailed] = useState(false)
  const [readings] = useState(() => new Readings<boolean>())

  const drop = useCallback(
    (isGone: (field: keyof EditedSettings, value: unknown) => boolean) =>
      setDraft((draft) => ({ ...draft, typed: without(draft.typed, isGone) })),
    [],
  )

  const read = useCallback(async () => {
    const isNews = readings.begin()
    const settings = await attempt('Failed to load admin settings: ', () =>
      store.get(adminSettingsRepositoryCell).loadPublicSettings(),
    )
    if (isNews()) {
      if (settings) {
        setStored(settings)
        // It was stored although the answer to that got lost.
        drop((field, value) => plain(value) === settings[field])
      }
      setHasFailed(!settings)
    }
    return settings !== undefined
  }, [store, readings, drop])
  const load = useCallback(() => readings.share(read), [readings, read])
  useComingIntoView(() => void load())
  // Every app reads its settings again from time to time: then another admin may also have changed what stands here.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the settings of the app only tell when to read
  useEffect(() => void load(), [load, config])

  /** None until the settings were read: built-in values or empty fields would be taken for those that are stored. */
  const editor: SettingsEditor | undefined = stored && {
    settings: { ...stored, ...typed },
    typed,
    change: (changed) =>
      setDraft(({ typed, before }) => {
        const known = { ...stored, ...without(before, (field) => !(field in typed)) }
        return { typed: without({ ...typed, ...changed }, (field, value) => value === known[field]), before: known }
      }),
    settle(settings, sent) {
      readings.outdate()
      setStored(settings)
      // He may have typed on meanwhile.
      drop((field, value) => value === sent[field])
    },
    doubt(sent) {
      const unknown = Object.fromEntries(Object.keys(sent).map((field) => [field, undefined]))
      setDraft(({ typed, before }) => ({ typed, before: { ...before, ...unknown } }))
    },
    forget: (field) => drop((other) => other === field),
    load,
  }
  return {
    editor,
    hasFailed,
    /** For a pull, which also replaces what was typed. */
    async reload(): Promise<void> {
      if (await load()) drop(() => true)
      void store.get(configControllerCell).reload()
    },
  }
}

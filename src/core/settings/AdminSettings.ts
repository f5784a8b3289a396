import { type Row, text, textOrNone } from '../backend/row.ts'
import { columnsOf, field, flag, type RecordOf, readFields } from './settingsFields.ts'

/** Every field with its column and its reader. The record's type, its reader and its writer follow from this table. */
const fields = {
  ccpNumber: field('ccp_number', text),
  ccpNameEn: field('ccp_name_en', text),
  ccpNameAr: field('ccp_name_ar', text),
  ccpKey: field('ccp_key', text),
  baridiMobNumber: field('baridi_mob_number', text),
  baridiMobName: field('baridi_mob_name', text),
  baridiMobNameAr: field('baridi_mob_name_ar', text),
  supabaseBucket: field('supabase_bucket', (value) => text(value, 'nuvra-storage')),
  /** The public address of the object store. Without it pictures go into the backend's own bucket. */
  r2PublicUrl: field('r2_public_url', (value) => textOrNone(value) || null),
  latestVersion: field('latest_version', text),
  apkDownloadUrl: field('apk_download_url', text),
  isForceUpdate: field('is_force_update', flag),
  forceUpdateMessage: field('force_update_message', text),
  freeMode: field('free_mode', flag),
}

/** The settings as admins edit them, and where pictures go. Keys of other services stay on the backend. */
export type AdminSettings = RecordOf<typeof fields>

export const AdminSettings = {
  columns: columnsOf(fields),
  fromJson: (row: Row): AdminSettings => readFields(fields, row),

  /** The columns that a change writes. Fields that are missing or `undefined` stay as they are stored. */
  toRow(change: Partial<AdminSettings>): Row {
    const row: Row = {}
    for (const [name, { column }] of Object.entries(fields)) {
      const value = change[name as keyof AdminSettings]
      if (value !== undefined) row[column] = value
    }
    return row
  },
}

import { type Row, text, textOrNone } from '../backend/row.ts'
import { parseBoolValue } from '../tools/values.ts'

/** The settings as admins edit them, and where pictures go. Keys of other services stay on the backend. */
export interface AdminSettings {
  readonly ccpNumber: string
  readonly ccpNameEn: string
  readonly ccpNameAr: string
  readonly ccpKey: string
  readonly baridiMobNumber: string
  readonly baridiMobName: string
  readonly baridiMobNameAr: string
  readonly supabaseBucket: string
  /** The public address of the object store. Without it pictures go into the backend's own bucket. */
  readonly r2PublicUrl: string | null
  readonly latestVersion: string
  readonly apkDownloadUrl: string
  readonly isForceUpdate: boolean
  readonly forceUpdateMessage: string
  readonly freeMode: boolean
}

export const AdminSettings = {
  fromJson: (row: Row): AdminSettings => ({
    ccpNumber: text(row.ccp_number),
    ccpNameEn: text(row.ccp_name_en),
    ccpNameAr: text(row.ccp_name_ar),
    ccpKey: text(row.ccp_key),
    baridiMobNumber: text(row.baridi_mob_number),
    baridiMobName: text(row.baridi_mob_name),
    baridiMobNameAr: text(row.baridi_mob_name_ar),
    supabaseBucket: text(row.supabase_bucket, 'nuvra-storage'),
    r2PublicUrl: textOrNone(row.r2_public_url) || null,
    latestVersion: text(row.latest_version),
    apkDownloadUrl: text(row.apk_download_url),
    isForceUpdate: parseBoolValue(row.is_force_update, false),
    forceUpdateMessage: text(row.force_update_message),
    freeMode: parseBoolValue(row.free_mode, false),
  }),

  columns: `ccp_number, ccp_name_en, ccp_name_ar, ccp_key, baridi_mob_number, baridi_mob_name, baridi_mob_name_ar,
    supabase_bucket, r2_public_url, latest_version, apk_download_url, is_force_update, force_update_message, free_mode`,
}

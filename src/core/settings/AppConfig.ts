import { type Row, text, whole } from '../backend/row.ts'
import { parseBoolValue, parseDateTimeValue } from '../tools/values.ts'

/** The settings of the platform that every running app follows. */
export interface AppConfig {
  readonly currentVersion: string
  readonly forceUpdate: boolean
  readonly updateMessage: string
  readonly freeMode: boolean
  readonly freeModeActivatedAt: Date | null
  /** Where owners send money: a postal account, and one for transfers by phone. */
  readonly ccpNumber: string
  readonly ccpName: string
  readonly ccpNameAr: string
  readonly ccpKey: string
  readonly baridiMobNumber: string
  readonly baridiMobName: string
  readonly baridiMobCCPNameEn: string
  readonly baridiMobCCPNameAr: string
  /** It changes whenever the catalogue of plans does. */
  readonly renterPlansHash: number
}

export const AppConfig = {
  fromJson: (row: Row): AppConfig => ({
    currentVersion: text(row.latest_version, '1.0.0'),
    forceUpdate: parseBoolValue(row.is_force_update, false),
    updateMessage: text(row.force_update_message, 'تحديث متاح'),
    freeMode: parseBoolValue(row.free_mode, false),
    freeModeActivatedAt: parseDateTimeValue(row.free_mode_activated_at),
    ccpNumber: text(row.ccp_number),
    ccpName: text(row.ccp_name_en),
    ccpNameAr: text(row.ccp_name_ar),
    ccpKey: text(row.ccp_key),
    baridiMobNumber: text(row.baridi_mob_number),
    baridiMobName: text(row.baridi_mob_name),
    baridiMobCCPNameEn: text(row.baridi_mob_ccp_name_en) || text(row.baridi_mob_name),
    baridiMobCCPNameAr: text(row.baridi_mob_ccp_name_ar) || text(row.baridi_mob_name_ar),
    renterPlansHash: whole(row.renter_plans_hash),
  }),

  /** The columns to read. Plans and coastlines are left out, since they are the largest. */
  columns: `latest_version, is_force_update, force_update_message, free_mode, free_mode_activated_at, ccp_number,
    ccp_name_en, ccp_name_ar, ccp_key, baridi_mob_number, baridi_mob_name, baridi_mob_name_ar, baridi_mob_ccp_name_en,
    baridi_mob_ccp_name_ar, renter_plans_hash`,
}

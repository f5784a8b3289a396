import { type Row, text, whole } from '../backend/row.ts'
import { parseDateTimeValue } from '../tools/values.ts'
import { columnsOf, field, flag, type RecordOf, readFields } from './settingsFields.ts'

/**
 * Every field with its column and its reader. The record's type, its reader and the columns that are asked for follow
 * from this table. Plans and coastlines are left out, since they are the largest.
 */
const fields = {
  currentVersion: field('latest_version', (value) => text(value, '1.0.0')),
  forceUpdate: field('is_force_update', flag),
  updateMessage: field('force_update_message', (value) => text(value, 'تحديث متاح')),
  freeMode: field('free_mode', flag),
  freeModeActivatedAt: field('free_mode_activated_at', parseDateTimeValue),
  /** Where owners send money: a postal account, and one for transfers by phone. */
  ccpNumber: field('ccp_number', text),
  ccpName: field('ccp_name_en', text),
  ccpNameAr: field('ccp_name_ar', text),
  ccpKey: field('ccp_key', text),
  baridiMobNumber: field('baridi_mob_number', text),
  baridiMobName: field('baridi_mob_name', text),
  baridiMobNameAr: field('baridi_mob_name_ar', text),
  /** Of older rows. Where they are empty, the names above stand here too. */
  baridiMobCCPNameEn: field('baridi_mob_ccp_name_en', text),
  baridiMobCCPNameAr: field('baridi_mob_ccp_name_ar', text),
  /** It changes whenever the catalogue of plans does. */
  renterPlansHash: field('renter_plans_hash', whole),
}

/** The settings of the platform that every running app follows. */
export type AppConfig = RecordOf<typeof fields>

export const AppConfig = {
  columns: columnsOf(fields),
  fromJson(row: Row): AppConfig {
    const config = readFields(fields, row)
    return {
      ...config,
      baridiMobCCPNameEn: config.baridiMobCCPNameEn || config.baridiMobName,
      baridiMobCCPNameAr: config.baridiMobCCPNameAr || config.baridiMobNameAr,
    }
  },
}

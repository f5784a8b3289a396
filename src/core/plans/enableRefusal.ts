import { counted } from '../tools/counted.ts'
import { canListLandListings, canSellListings, type OwnerPlan, saleLimitText } from './quotas.ts'

/** Why a listing could not be enabled, in words for its owner. */
export function enableRefusal(owner: OwnerPlan, listingType: string): string {
  if (listingType === 'sell' && !canSellListings(owner)) {
    return 'الخطة المجانية لا تدعم البيع — قم بالترقية لتفعيل قوائم البيع'
  }
  if (listingType === 'land' && !canListLandListings(owner)) {
    return 'الخطة المجانية لا تدعم بيع الأراضي — قم بالترقية لتفعيل قوائم الأراضي'
  }
  if (owner.freeMode) return 'فشل التفعيل — حاول سحب الصفحة للتحديث وأعد المحاولة'
  const { currentPlan } = owner
  if (!currentPlan || currentPlan.isFree) return 'الخطة المجانية ممتلئة — قم بالترقية لإضافة المزيد'
  const { name, houses } = currentPlan
  const allowed = `${counted(houses, 'بيت')}${saleLimitText(currentPlan, listingType)}`
  return `حصة الخطة ممتلئة (${name}: ${allowed}). قم بالترقية لإضافة المزيد.`
}

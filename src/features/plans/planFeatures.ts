import NoMapIcon from '~icons/ic/outline-map'
import InfinityIcon from '~icons/ic/round-all-inclusive'
import BlockIcon from '~icons/ic/round-block'
import BoltIcon from '~icons/ic/round-bolt'
import HomeIcon from '~icons/ic/round-home'
import LandIcon from '~icons/ic/round-landscape'
import MapIcon from '~icons/ic/round-map'
import PhotosIcon from '~icons/ic/round-photo-library'
import ClockIcon from '~icons/ic/round-schedule'
import SaleIcon from '~icons/ic/round-sell'
import StarIcon from '~icons/ic/round-star'
import RisingIcon from '~icons/ic/round-trending-up'
import HiddenIcon from '~icons/ic/round-visibility-off'
import type { Icon } from '../../app/Icon.ts'
import type { Plan } from '../../core/plans/Plan.ts'
import { countedAfter } from '../../core/tools/counted.ts'
import { housesText, photosText } from './planLook.ts'

export interface PlanFeature {
  readonly icon: Icon
  readonly text: string
  readonly color: string
}

/** The features of a plan, one for each line. */
export function planFeatures(plan: Plan): PlanFeature[] {
  const { isFree, canSell, canListLand, boostScore } = plan
  const line = (icon: Icon, color: string, text: string) => [{ icon, color, text }]
  const quiet = 'var(--text-secondary)'
  const stars = '⭐'.repeat(Math.min(Math.floor(boostScore / 25), 4))
  const sale = canSell && canListLand ? 'بيع العقارات والأراضي' : canSell ? 'بيع العقارات' : 'بيع الأراضي'
  return [
    ...line(HomeIcon, 'var(--primary)', housesText(plan)),
    ...line(PhotosIcon, 'var(--success)', photosText(plan)),
    ...(canSell || canListLand ? line(canSell ? SaleIcon : LandIcon, 'var(--success)', sale) : []),
    ...(isFree ? line(BlockIcon, quiet, 'بدون بيع أو أراضٍ') : []),
    ...(plan.hasVIPMarker ? line(StarIcon, 'var(--gold)', 'علامة VIP على الخريطة') : []),
    ...(plan.hasPrioritySearch ? line(BoltIcon, 'var(--success)', 'بحث ذو أولوية (هدية مجانية)') : []),
    ...(boostScore > 0 ? line(RisingIcon, 'var(--gold)', `قوة البحث: ${stars}`) : []),
    ...(plan.appearsOnMap && !isFree ? line(MapIcon, 'var(--success)', 'ظهور جميع البيوت على الخريطة') : []),
    ...(isFree
      ? [
          ...line(NoMapIcon, quiet, 'بدون ظهور على الخريطة'),
          ...line(HiddenIcon, quiet, 'وصول محدود · آخر في النتائج'),
          ...line(
            ClockIcon,
            'var(--warning)',
            `إعادة نشر بعد الحذف كل ${countedAfter(plan.repostCooldownHours, 'ساعة')}`,
          ),
          ...line(InfinityIcon, 'var(--success)', 'مجاني للأبد · بدون تاريخ انتهاء'),
        ]
      : []),
  ]
}

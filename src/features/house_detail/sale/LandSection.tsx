import BuildIcon from '~icons/ic/round-build'
import SplitIcon from '~icons/ic/round-call-split'
import ShapeIcon from '~icons/ic/round-crop-square'
import SlopeIcon from '~icons/ic/round-landscape'
import LandIcon from '~icons/ic/round-terrain'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { House } from '../../../core/houses/House.ts'
import { landColor } from '../houseColors.ts'
import { DetailLine } from './DetailLine.tsx'
import { saleLabels } from './saleLabels.ts'

export function LandSection({ house }: { house: House }) {
  const { listingType, soilType, landShape, landSlope, subdividable } = house
  const isBuildable = house.amenities.includes('buildable_immediately')
  if (listingType !== 'land' || !(soilType || landShape || landSlope || subdividable || isBuildable)) return null
  return (
    <SectionCard title="معلومات الأرض" icon={LandIcon} color={landColor}>
      {soilType && (
        <DetailLine icon={LandIcon} color={landColor}>{`نوع التربة: ${saleLabels.soil(soilType)}`}</DetailLine>
      )}
      {landShape && (
        <DetailLine icon={ShapeIcon} color={landColor}>{`الشكل: ${saleLabels.shape(landShape)}`}</DetailLine>
      )}
      {landSlope && (
        <DetailLine icon={SlopeIcon} color={landColor}>{`الانحدار: ${saleLabels.slope(landSlope)}`}</DetailLine>
      )}
      {subdividable && (
        <DetailLine icon={SplitIcon} color="var(--success)">
          قابل للتقسيم
        </DetailLine>
      )}
      {isBuildable && (
        <DetailLine icon={BuildIcon} color="var(--success)">
          قابلة للبناء فوراً
        </DetailLine>
      )}
    </SectionCard>
  )
}

import CalendarIcon from '~icons/ic/round-calendar-month'
import PlaceIcon from '~icons/ic/round-location-on'
import OwnerIcon from '~icons/ic/round-person'
import StarIcon from '~icons/ic/round-star'
import { SectionCard } from '../../app/cards/SectionCard.tsx'
import type { House } from '../../core/records/House.ts'
import { AvailabilityCalendar } from './calendar/AvailabilityCalendar.tsx'
import { HouseFactsGrid } from './HouseFactsGrid.tsx'
import { LocationSection } from './location/LocationSection.tsx'
import { OwnerCard } from './owner/OwnerCard.tsx'
import { RentalTerms } from './RentalTerms.tsx'
import { RatingsSummary } from './reviews/RatingsSummary.tsx'

/** What a client reads before he books, buys or writes, in the order in which he asks. */
export function HouseDetailSections({ house }: { house: House }) {
  const isRental = house.listingType === 'rent'
  const accent = house.isVIP ? 'var(--gold)' : 'var(--primary)'
  const hostColor = house.isVIP ? 'var(--gold)' : 'var(--secondary)'
  return (
    <>
      <HouseFactsGrid house={house} />
      <RentalTerms house={house} />
      <SectionCard title="تقييمات العملاء" icon={StarIcon} color="var(--gold)">
        <RatingsSummary house={house} />
      </SectionCard>
      <SectionCard title="الموقع" icon={PlaceIcon} color={accent}>
        <LocationSection house={house} />
      </SectionCard>
      <SectionCard title={isRental ? 'يستضيفه' : 'المالك'} icon={OwnerIcon} color={hostColor}>
        <OwnerCard house={house} />
      </SectionCard>
      {isRental && (
        <SectionCard title="التوافر" icon={CalendarIcon} color={accent}>
          <AvailabilityCalendar houseId={house.id} />
        </SectionCard>
      )}
    </>
  )
}

import ApartmentIcon from '~icons/ic/round-apartment'
import DeedIcon from '~icons/ic/round-balance'
import CalendarIcon from '~icons/ic/round-calendar-month'
import RoomIcon from '~icons/ic/round-meeting-room'
import LandIcon from '~icons/ic/round-park'
import PeopleIcon from '~icons/ic/round-people'
import AreaIcon from '~icons/ic/round-straighten'
import FacadeIcon from '~icons/ic/round-view-column'
import KeyIcon from '~icons/ic/round-vpn-key'
import type { Icon } from '../../app/Icon.ts'
import type { House } from '../../core/houses/House.ts'
import { legalStatusLabel, ownershipTypeLabel } from '../../core/houses/legalLabels.ts'
import { counted } from '../../core/tools/counted.ts'
import { audienceLabel, landTypeLabel, propertyTypeLabel } from './listingLabels.ts'

interface Fact {
  readonly icon: Icon
  readonly color: string
  readonly text: string
}

/** The facts in the chips of a card: for rentals the guests they suit, for sales what buyers usually ask first. */
export const factsOf = (house: House): Fact[] => (house.listingType === 'rent' ? rentalFacts(house) : saleFacts(house))

function rentalFacts({ rooms, guestType, maxGuests, yearlyRentAvailable }: House): Fact[] {
  return [
    { icon: RoomIcon, color: 'var(--accent)', text: counted(rooms, 'غرفة') },
    {
      icon: PeopleIcon,
      color: 'var(--secondary)',
      text: audienceLabel(guestType) + (maxGuests >= 1 ? ` (${maxGuests})` : ''),
    },
    yearlyRentAvailable
      ? { icon: CalendarIcon, color: 'var(--success)', text: 'إيجار سنوي ✓' }
      : { icon: CalendarIcon, color: 'var(--warning)', text: 'إيجار يومي' },
  ]
}

function saleFacts(house: House): Fact[] {
  const { rooms, areaSqm, propertyTypeSell, landType, legalStatus, ownershipType, numberOfFacades } = house
  const isLand = house.listingType === 'land'
  const facts: (Fact | false | null | 0 | '')[] = [
    !isLand && rooms > 0 && { icon: RoomIcon, color: 'var(--accent)', text: counted(rooms, 'غرفة') },
    areaSqm && areaSqm > 0 && { icon: AreaIcon, color: 'var(--primary)', text: `${areaSqm} م²` },
    !isLand &&
      propertyTypeSell && { icon: ApartmentIcon, color: 'var(--violet)', text: propertyTypeLabel(propertyTypeSell) },
    isLand && landType && { icon: LandIcon, color: 'var(--success)', text: landTypeLabel(landType) },
    legalStatus && { icon: DeedIcon, color: 'var(--success)', text: legalStatusLabel(legalStatus) },
    ownershipType && { icon: KeyIcon, color: 'var(--info)', text: ownershipTypeLabel(ownershipType) },
    numberOfFacades &&
      numberOfFacades > 0 && { icon: FacadeIcon, color: 'var(--gold)', text: counted(numberOfFacades, 'واجهة') },
  ]
  return facts.filter((fact) => !!fact)
}

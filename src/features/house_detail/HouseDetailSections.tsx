import type { House } from '../../core/records/House.ts'
import { HouseFactsGrid } from './HouseFactsGrid.tsx'
import { RentalTerms } from './RentalTerms.tsx'

/** What a client reads before he books, buys or writes, in the order in which he asks. */
export function HouseDetailSections({ house }: { house: House }) {
  return (
    <>
      <HouseFactsGrid house={house} />
      <RentalTerms house={house} />
    </>
  )
}

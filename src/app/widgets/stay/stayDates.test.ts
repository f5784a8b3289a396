import { expect, test } from 'vitest'
import { StayDays } from '../../../core/bookings/StayDays.ts'
import { blockDates, stayDates, stayDatesWithYear } from './stayDates.ts'

test.each([
  ['2027-12-31', '2027-12-31', '31/12 – 1/1', '31/12 → 1/1/2028', '31/12'],
  ['2027-12-31', '2028-01-02', '31/12 – 2/1', '31/12 → 2/1/2028', '31/12 – 2/1'],
])(
  '%s to %s: a guest leaves on the next day at the earliest, a block ends with its last day',
  (checkIn, checkOut, ...texts) => {
    const days = StayDays.read({ checkIn, checkOut })
    expect([stayDates(days), stayDatesWithYear(days), blockDates(days)]).toEqual(texts)
  },
)

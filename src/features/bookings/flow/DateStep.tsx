import { chooseDay, departureOf, type Selection } from '../../../app/houses/chooseDay.ts'
import { StayCalendar } from '../../../app/houses/StayCalendar.tsx'
import type { HouseDays } from '../../../app/houses/useHouseDays.ts'
import { showErrorSnackBar } from '../../../app/messages/snackBars.ts'
import { DateTile } from '../../../app/widgets/stay/DateTile.tsx'
import { PriceBreakdown } from '../../../app/widgets/stay/PriceBreakdown.tsx'
import type { StayPrice } from '../../../core/bookings/stayPrice.ts'
import styles from './DateStep.module.css'
import { fullDate } from './fullDate.ts'

interface DateStepProps {
  selection: Selection
  days: HouseDays
  price: StayPrice
  currency: string
  onChoose: (selection: Selection) => void
}

export const overTakenDays = 'هذا النطاق يتضمن أياماً محجوزة بالفعل'

/** The guest picks the days of arrival and departure, and sees what they cost. */
export function DateStep({ selection, days, price, currency, onChoose }: DateStepProps) {
  const { checkIn, checkOut } = selection
  const departure = departureOf(selection)
  const { nights, totalPrice, pricePerNight } = price
  const tap = (day: Date) => {
    const chosen = chooseDay(selection, day, days.isTaken)
    if (chosen) onChoose(chosen)
    else showErrorSnackBar(overTakenDays)
  }
  return (
    <div className={styles.step}>
      <div className={styles.ends}>
        <DateTile
          label="الوصول"
          value={checkIn ? fullDate(checkIn) : 'اختر تاريخاً'}
          isFilled={!!checkIn}
          isAwaiting={!checkIn || !!checkOut}
        />
        <DateTile
          label="المغادرة"
          value={departure ? fullDate(departure) : 'اختر تاريخاً'}
          isFilled={!!departure}
          isAwaiting={!!checkIn && !checkOut}
        />
      </div>
      <div className={styles.calendar}>
        <StayCalendar
          days={days}
          selection={selection}
          onTap={tap}
          onClear={() => onChoose({})}
          endsOnTaken
          hint="💡 اضغط نفس اليوم لليلة واحدة، أو يوم آخر لعدة ليالي"
        />
      </div>
      {nights > 0 && (
        <PriceBreakdown nights={nights} total={totalPrice} pricePerNight={pricePerNight} currency={currency} />
      )}
    </div>
  )
}

import { currencySymbolFor } from '../houses/prices.ts'
import type { Booking } from './Booking.ts'

/** The currency in which a stay is paid, as "د.ج". */
export const stayCurrency = ({ houseCountry }: Pick<Booking, 'houseCountry'>): string =>
  currencySymbolFor(houseCountry ?? 'الجزائر')
